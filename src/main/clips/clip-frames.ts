import type { ClipRecord } from '../../shared/clips/clips-document.ts';
import { fileInput } from '../../shared/render/file-input.ts';
import { clipFramePath, clipFramesFolder } from '../core/media-folders.ts';
import { runFfmpeg } from '../tools/ffmpeg.ts';
import { ensureFolder } from '../tools/own-temp.ts';
import { patchClip } from './clips-store.ts';

/** Close to the moment for which the user pressed Clip. */
const lastFrameArgs = (video: string, picture: string) => [
  ...['-hide_banner', '-nostdin', '-y', '-loglevel', 'error', '-sseof', '-0.5', ...fileInput(video)],
  ...['-frames:v', '1', '-vf', 'scale=320:-2', '-q:v', '4', picture],
];

/** Draws the clips' pictures in the background, each shown as soon as it is there. What fails is tried at the next start. */
export async function makeClipFrames(clips: readonly ClipRecord[]) {
  try {
    if (clips.length > 0) await ensureFolder(clipFramesFolder);
    for (const { id, path } of clips) {
      const { code } = await runFfmpeg(lastFrameArgs(path, clipFramePath(id)));
      if (code === 0) await patchClip(id, { framed: true });
    }
  } catch (error) {
    console.warn("[clip-list] couldn't draw the clips' pictures:", error);
  }
}
