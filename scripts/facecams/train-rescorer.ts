import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Rescorer, rescoreRaw } from '../../src/main/facecams/process/boxed/rescorer.ts';
import { ANALYSIS_DEFAULTS } from '../../src/main/facecams/process/rules/analysis-config.ts';
import { boost, type Example } from './boost.ts';
import { fetchMaterial } from './training-material.ts';
import { IS_CAM, IS_NONE, type Row, type WindowRows } from './training-rows.ts';

/**
 * Trains the model that rates boxes, and says how well it does on people and scenes that it hasn't seen:
 * npm run facecams:train. It takes some minutes; the model that it writes is committed.
 */

const PROCESSES = 4;
/** Wrong boxes that the main rule accepts are shown to the user, unless the model stops them. */
const WRONG_WEIGHT = 8;
/** All cams together weigh this share of all others. */
const CAM_SHARE = 0.15;

fetchMaterial();
const folder = mkdtempSync('.tmp/windows-');
const one = await makeWindows('one', 440, 'some');
const other = await makeWindows('other', 200, 'some');
const unseen = await makeWindows('other', 80, 'all');
report(boost(examplesOf(one)), unseen);
// The model to keep has learnt from everybody.
writeFileSync('resources/facecam/rescore_model.json', `${JSON.stringify(boost(examplesOf([...one, ...other])))}\n`);
rmSync(folder, { recursive: true });

/** Makes windows of one half of the material, with all boxes of each or the most telling ones. */
async function makeWindows(part: 'one' | 'other', count: number, kept: 'all' | 'some'): Promise<WindowRows[]> {
  const files = Array.from({ length: PROCESSES }, (_, place) => join(folder, `${part}-${kept}-${place}.json`));
  await Promise.all(
    files.map(async (file, place) => {
      const seed = kept === 'all' ? 100 + place : 1 + place;
      const args = [
        'scripts/run.mjs',
        'scripts/facecams/make-windows.ts',
        part,
        `${seed}`,
        `${count / PROCESSES}`,
        kept,
        file,
      ];
      const [code] = await once(spawn(process.execPath, args, { stdio: 'inherit' }), 'exit');
      if (code !== 0) throw new Error(`making windows ended with ${code}`);
    }),
  );
  return files.flatMap((file) => JSON.parse(readFileSync(file, 'utf8')));
}

/** Lines lie close together, so that a cam has dozens of right boxes; each cam weighs the same. */
function examplesOf(windows: readonly WindowRows[]): Example[] {
  const isCam = ({ alike }: Row) => alike >= IS_CAM;
  const clear = windows.map(({ rows }) => rows.filter((row) => isCam(row) || row.alike < IS_NONE));
  const others = clear.flat().filter((row) => !isCam(row)).length;
  const cams = clear.filter((rows) => rows.some(isCam)).length;
  return clear.flatMap((rows) => {
    const camWeight = (CAM_SHARE * others) / cams / rows.filter(isCam).length;
    return rows.map((row) => ({
      features: row.features,
      isCam: isCam(row),
      weight: isCam(row) ? camWeight : row.certain ? WRONG_WEIGHT : 1,
    }));
  });
}

function report(rescorer: Rescorer, windows: readonly WindowRows[]) {
  const veto = ANALYSIS_DEFAULTS.ml_veto ?? Number.NEGATIVE_INFINITY;
  const rated = windows.map((window) => ({
    ...window,
    rows: window.rows
      .map((row) => ({ ...row, margin: rescoreRaw(rescorer, Float32Array.from(row.features)) }))
      .sort((a, b) => b.margin - a.margin),
  }));
  type Rated = (typeof rated)[number];
  const tell = (what: string, among: readonly Rated[], holds: (window: Rated) => boolean) =>
    console.log(`${what}: ${among.filter(holds).length} of ${among.length}`);
  const isThere = ({ rows }: Rated) => rows.some(({ alike }) => alike >= IS_CAM);
  const all = rated.filter(({ hasCam }) => hasCam);
  tell('the cam is among the boxes', all, isThere);
  const withCam = all.filter(isThere);
  const isRight = ({ rows: [best] }: Rated) => best?.alike >= IS_CAM;
  tell('the cam is rated highest', withCam, isRight);
  tell('and at 0 or more', withCam, (window) => isRight(window) && window.rows[0].margin >= 0);
  const floating = withCam.filter(({ floats }) => floats);
  tell('the same for floating cams', floating, (window) => isRight(window) && window.rows[0].margin >= 0);
  const without = rated.filter(({ hasCam }) => !hasCam);
  tell('windows without a cam that have a box at 0 or more', without, ({ rows }) => rows[0]?.margin >= 0);
  const wrong = ({ rows }: Rated) => rows.filter(({ certain, alike }) => certain && alike < 0.6);
  const right = ({ rows }: Rated) => rows.filter(({ certain, alike }) => certain && alike >= IS_CAM);
  const stays = ({ margin }: Rated['rows'][number]) => margin >= veto;
  const misled = rated.filter((window) => wrong(window).length > 0);
  tell('windows with a wrong box by the main rule that keep it', misled, (window) => wrong(window).some(stays));
  const found = rated.filter((window) => right(window).length > 0);
  tell('windows with the right box by the main rule that keep it', found, (window) => right(window).some(stays));
}
