import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { acceptedBoxes, boxedSearch } from '../../src/main/facecams/process/boxed/boxed-cams.ts';
import { findCandidates } from '../../src/main/facecams/process/boxed/candidates.ts';
import { type Measures, rescoreFeatures } from '../../src/main/facecams/process/boxed/measures.ts';
import type { Rescorer } from '../../src/main/facecams/process/boxed/rescorer.ts';
import { shippedDetector } from '../../src/main/facecams/process/faces/shipped-detector.ts';
import type { PixelBox } from '../../src/main/facecams/process/frames/frame.ts';
import { ANALYSIS_DEFAULTS, guessedCams } from '../../src/main/facecams/process/rules/analysis-config.ts';
import { loadOpenCv } from '../../src/main/facecams/process/window/opencv.ts';
import { middleOf, windowMaps } from '../../src/main/facecams/process/window/window-maps.ts';
import { boxIoU } from '../../src/shared/facecams/overlap.ts';
import { makeWindow } from './made-window.ts';
import { readPeople } from './people.ts';
import { dice } from './pictures.ts';
import { readScenes } from './scenes.ts';
import { material } from './training-material.ts';
import { IS_CAM, type Row, type WindowRows } from './training-rows.ts';

/** Makes some windows and writes what the model would see of them: make-windows.ts one|other SEED COUNT all|some FILE */

const [part, seed, count, kept, file] = process.argv.slice(3);
const models = 'resources/facecam';
const { cv } = await loadOpenCv();
const detect = await shippedDetector(
  readFileSync(join(models, 'fr_detect.onnx')),
  readFileSync(join(models, 'fr_landmark.onnx')),
);
const roll = dice(Number(seed));
const own = material(part === 'one' ? 'one' : 'other');
const people = await readPeople(own, detect, roll);
const scenes = readScenes(own);

/** Lets every box through that the relaxed rules accept. */
const anything: Rescorer = { trees: [], init_raw: 0, lr: 0, features: [] };
const relaxed = guessedCams(ANALYSIS_DEFAULTS);
const MOST_OTHERS = 150;

const windows: WindowRows[] = [];
for (let made = 0; made < Number(count); made++) {
  const { frames, cam, floats } = makeWindow(scenes, people, roll);
  const maps = windowMaps(cv, frames);
  const faces = (await detect(middleOf(frames))).map(({ box }) => box);
  const found = findCandidates(maps, faces, ANALYSIS_DEFAULTS);
  const keyOf = ({ box }: Measures) => box.join();
  const certain = new Set(acceptedBoxes(boxedSearch(found, null), ANALYSIS_DEFAULTS).accepted.map(keyOf));
  const rows = acceptedBoxes(boxedSearch(found, anything), relaxed).accepted.map(
    (measures): Row => ({
      features: Array.from(rescoreFeatures(found, measures, relaxed), (value) => Number(value.toPrecision(7))),
      alike: cam ? boxIoU(measures.box as Mutable, cam as Mutable) : 0,
      certain: certain.has(keyOf(measures)),
    }),
  );
  const isOther = ({ alike, certain }: Row) => alike < IS_CAM && !certain;
  const step = kept === 'all' ? 1 : Math.ceil(rows.filter(isOther).length / MOST_OTHERS);
  let others = 0;
  windows.push({ hasCam: cam !== null, floats, rows: rows.filter((row) => !isOther(row) || others++ % step === 0) });
}
writeFileSync(file, JSON.stringify(windows));
process.exit();

type Mutable = [...PixelBox];
