import { captionSample } from '../../shared/captions/caption-sample.ts';
import type { Project } from '../../shared/project/document.ts';
import { transcriptionAudioArgs } from '../../shared/render/transcription-args.ts';
import { buildSettings } from '../build-settings.ts';
import { readInstallId } from '../reports/install-id.ts';
import { sessionToken } from '../sign-in/session.ts';
import { runFfmpeg } from '../tools/ffmpeg.ts';
import { CaptionSampleSchema } from './sample-schemas.ts';
import { sampleSender } from './send-sample.ts';
import { trainingAllowed } from './training-allowed.ts';

const MOST_BYTES = 1024 * 1024;
const TIMEOUT_MS = 60_000;

/** The smaller one first; not every FFmpeg can make it. */
const CODECS = [
  { args: ['-c:a', 'libopus', '-b:a', '32k', '-f', 'ogg'], mark: 'OggS', type: 'audio/ogg' },
  { args: ['-c:a', 'flac', '-f', 'flac'], mark: 'fLaC', type: 'audio/flac' },
];

const sounds = sampleSender('/v1/captions', 'caption sample', 60_000);
/** Projects of which this run has sent a sample. */
const sent = new Set<string>();

/** Offers the sound of a project with what was heard in it and how the user corrected that. */
export async function sendCaptionSample(project: Project): Promise<void> {
  const token = sessionToken();
  if (!token || !trainingAllowed() || sent.has(project.id) || sounds.isPaused()) return;
  const sample = captionSample(project);
  if (!sample) return;
  sent.add(project.id);
  const sound = await encodeSound(project);
  if (!sound || sound.size > MOST_BYTES) return;
  const meta = CaptionSampleSchema.parse({
    version: 1,
    installId: readInstallId(),
    appVersion: buildSettings.version,
    ...sample,
  });
  // The session may have ended meanwhile, and the next one be somebody else's.
  if (trainingAllowed() && sessionToken() === token) await sounds.send(token, meta, 'audio', sound);
}

async function encodeSound(project: Project): Promise<File | null> {
  for (const { args, mark, type } of CODECS) {
    const all = transcriptionAudioArgs(project, '-', args);
    if (!all) return null;
    const { code, bytes } = await runFfmpeg(all, { bytes: true, background: true, timeoutMs: TIMEOUT_MS });
    if (code === 0 && bytes.toString('latin1', 0, 4) === mark)
      return new File([new Uint8Array(bytes)], 'sample', { type });
  }
  return null;
}
