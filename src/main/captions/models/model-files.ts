import { stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { ModelFile } from '../../../shared/captions/speech-models.ts';
import { buildSettings } from '../../build-settings.ts';
import { inUserData } from '../../core/user-data.ts';
import { devSetting } from '../../dev-settings.ts';
import { type DownloadOptions, downloadChecked } from '../../tools/download-checked.ts';

/** Tells speech from everything else. */
export const SPEECH_DETECTOR_MODEL: ModelFile = {
  file: 'ggml-silero-v5.1.2.bin',
  bytes: 885098,
  sha256: '29940d98d42b91fbd05ce489f3ecf7c72f0a42f027e4875919a28fb4c04ea2cf',
};

export const modelPath = ({ file }: ModelFile) => join(inUserData('models'), file);

/** By its size alone: digests take too long for every look. */
export const modelIsThere = async (model: ModelFile) =>
  (await stat(modelPath(model)).catch(() => null))?.size === model.bytes;

export async function downloadModelFile(model: ModelFile, options: DownloadOptions) {
  const base = model === SPEECH_DETECTOR_MODEL ? buildSettings.speechDetectorModels : buildSettings.speechModels;
  const address = `${devSetting('STROVIA_MODELS_URL') ?? base}/${model.file}`;
  const sha256 = await expectedDigest(model, options.signal);
  await downloadChecked(address, modelPath(model), { bytes: model.bytes, sha256 }, options);
}

/** A development server says itself what its files hold. */
export async function expectedDigest({ file, sha256 }: ModelFile, signal?: AbortSignal): Promise<string> {
  const server = devSetting('STROVIA_MODELS_URL');
  if (!server) return sha256;
  const answer = await fetch(`${server}/${file}.sha256`, signal ? { signal } : {});
  if (!answer.ok) throw new Error(`${server} has no ${file}.sha256`);
  return (await answer.text()).trim();
}
