import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import type { ToolName } from '../../shared/system/tools-status.ts';
import { resourcesFolder } from '../core/resources.ts';
import { type DevSetting, devSetting } from '../dev-settings.ts';
import { toolFolder } from './tools-manifest.ts';

export const exeName = (name: string) => (process.platform === 'win32' ? `${name}.exe` : name);

/** As the archive of the speech tools holds it. */
export const WHISPER_SERVER_FILE = exeName('whisper/whisper-server');

const STREAMLINK_FILES: Partial<Record<string, string>> = {
  win32: 'streamlink/bin/streamlink.exe',
  darwin: 'streamlink/bin/streamlink',
};

/** A program that was downloaded or came with the application; null when there is none. */
function ownProgram(override: DevSetting, tool: ToolName, file: string): string | null {
  const chosen = devSetting(override);
  if (chosen) return chosen;
  const path = join(toolFolder(tool) ?? join(resourcesFolder, 'tools'), file);
  return existsSync(path) ? path : null;
}

/** Each is a path, or else the bare name of a program that the system may know. */
export const ffmpegPath = () => ownProgram('STROVIA_FFMPEG', 'ffmpeg', exeName('ffmpeg/bin/ffmpeg')) ?? 'ffmpeg';
export const ffprobePath = () => ownProgram('STROVIA_FFPROBE', 'ffmpeg', exeName('ffmpeg/bin/ffprobe')) ?? 'ffprobe';
export const streamlinkPath = () =>
  ownProgram('STROVIA_STREAMLINK', 'streamlink', STREAMLINK_FILES[process.platform] ?? 'streamlink/AppRun') ??
  'streamlink';
export const whisperServerPath = () => speechProgram('STROVIA_WHISPER', 'whisper-server') ?? 'whisper-server';
export const downloadedYtDlpPath = () => ownProgram('STROVIA_YTDLP', 'yt-dlp', exeName('yt-dlp')) ?? 'yt-dlp';

/** Captions do without it. */
export const speechDetectorPath = () => speechProgram('STROVIA_SPEECH_DETECTOR', 'whisper-vad-speech-segments');

/** The system's own programs hear more closely than those that a source build brings along. */
const speechProgram = (override: DevSetting, name: string) =>
  devSetting(override) ??
  (toolFolder('whisper') ? null : onPath(exeName(name))) ??
  ownProgram(override, 'whisper', exeName(`whisper/${name}`));

const onPath = (name: string) =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find(existsSync) ?? null;

/** Whether a program is one that source builds bring along. */
export const isOurOwn = (program: string) => !SHIPPED && program.startsWith(join(resourcesFolder, 'tools'));
