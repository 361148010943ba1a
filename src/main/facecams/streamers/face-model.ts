import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { buildSettings } from '../../build-settings.ts';
import { fileExists } from '../../core/file-exists.ts';
import { facecamResourceFolder } from '../../core/resources.ts';
import { inUserData } from '../../core/user-data.ts';
import { devSetting } from '../../dev-settings.ts';
import { downloadChecked } from '../../tools/download-checked.ts';
import { askFacecamProcess, facecamProcessReady, teachFaces } from '../analysis-process.ts';
import type { RecogniserModel } from '../process/messages.ts';

/** From this similarity on, a face is a streamer's. */
export const FACE_MATCH = 0.363;

/** Where a build has its own recogniser: that one is downloaded, and the shipped one rests. */
const downloadedModel = inUserData('models', 'face_recognition_sface_2021dec.onnx');

let download: Promise<void> | undefined;

/** Waits until the recogniser is there, or can't be had for now. */
export async function downloadFaceModel(): Promise<void> {
  const { faceModel } = buildSettings;
  if (!faceModel || (await fileExists(downloadedModel))) return;
  const address = devSetting('STROVIA_FACE_MODEL_URL') ?? faceModel.address;
  download ??= downloadChecked(address, downloadedModel, faceModel)
    .catch((error) => console.warn("[facecam] couldn't download the face model:", error))
    .finally(() => {
      download = undefined;
    });
  await download;
}

/** Whether the analysis process can tell faces apart by now. Never fails. */
export async function loadFaceModel(): Promise<boolean> {
  if (!(await facecamProcessReady())) return false;
  return teachFaces(async () => {
    try {
      const model = await readModel();
      return model !== undefined && (await askFacecamProcess('sface', model)).ok;
    } catch (error) {
      console.warn("[facecam] couldn't read the face model:", error);
      return false;
    }
  });
}

async function readModel(): Promise<RecogniserModel | undefined> {
  if (!buildSettings.faceModel) {
    return { model: await readFile(join(facecamResourceFolder, 'fr_feature.onnx')), colours: 'centred' };
  }
  if (!(await fileExists(downloadedModel))) return undefined;
  return { model: await readFile(downloadedModel), colours: 'plain' };
}
