import { mkdir, truncate, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { MODEL_FILES } from '../../src/shared/captions/speech-models.ts';
import { TRANSCRIPTION_MODELS } from '../../src/shared/settings/choices.ts';
import { ffmpeg } from '../made-media.ts';

/** The program that hears in tests. */
export const HEARING = join(import.meta.dirname, 'whisper-server');

/** A video in which somebody says a text. What stands between commas follows without a pause. */
export async function makeSpokenVideo(
  path: string,
  text: string,
  picture = 'testsrc2=s=320x180:r=30',
): Promise<string> {
  const voice = `flite=text='${text.replaceAll(',', '\\,')}':voice=rms`;
  const codecs = ['-c:v', 'libx264', '-preset', 'ultrafast', '-pix_fmt', 'yuv420p', '-c:a', 'aac'];
  await ffmpeg('-f', 'lavfi', '-i', voice, '-f', 'lavfi', '-i', picture, '-shortest', ...codecs, path);
  return path;
}

/** A model counts as ready by its size, and the program above needs none. */
export async function placeModels(userData: string, models = TRANSCRIPTION_MODELS) {
  const folder = join(userData, 'models');
  await mkdir(folder, { recursive: true });
  for (const model of models) {
    const { file, bytes } = MODEL_FILES[model];
    await writeFile(join(folder, file), '');
    await truncate(join(folder, file), bytes);
  }
  return folder;
}
