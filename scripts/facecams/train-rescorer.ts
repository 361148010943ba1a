import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { ANALYSIS_DEFAULTS } from '../../src/main/facecams/process/analysis/config.ts';
import { type Rescorer, rescoreRaw } from '../../src/main/facecams/process/boxed/rescorer.ts';
import { boost, type Example } from './boost.ts';
import { fetchMaterial } from './training-material.ts';
import { IS_CAM, IS_NONE, type Row, type WindowRows } from './training-rows.ts';

/**
 * Trains the model that rates boxes, and says how well it does on people and scenes that it hasn't seen:
 * npm run facecams:train. It takes some minutes; the model that it writes is committed.
 */

const WINDOWS = { learn: 650, try: 80 };
const PROCESSES = 4;
/** Wrong boxes that the main rule accepts are shown to the user, unless the model stops them. */
const WRONG_WEIGHT = 8;
/** All cams together weigh this share of all others. */
const CAM_SHARE = 1 / 3;

fetchMaterial();
const folder = mkdtempSync('.tmp/windows-');
const [learn, unseen] = [await makeWindows('learn'), await makeWindows('try')];
const model = boost(examplesOf(learn));
writeFileSync('resources/facecam/rescore_model.json', `${JSON.stringify(model)}\n`);
report(model, unseen);
rmSync(folder, { recursive: true });

async function makeWindows(part: keyof typeof WINDOWS): Promise<WindowRows[]> {
  const files = Array.from({ length: PROCESSES }, (_, place) => join(folder, `${part}-${place}.json`));
  const each = Math.ceil(WINDOWS[part] / PROCESSES);
  await Promise.all(
    files.map(async (file, place) => {
      const args = ['scripts/run.mjs', 'scripts/facecams/make-windows.ts', part, `${place + 1}`, `${each}`, file];
      const [code] = await once(spawn(process.execPath, args, { stdio: 'inherit' }), 'exit');
      if (code !== 0) throw new Error(`making windows ended with ${code}`);
    }),
  );
  return files.flatMap((file) => JSON.parse(readFileSync(file, 'utf8')));
}

function examplesOf(windows: readonly WindowRows[]): Example[] {
  const rows = windows.flatMap((window) => window.rows).filter(({ alike }) => alike >= IS_CAM || alike < IS_NONE);
  const weightOf = ({ certain }: Row) => (certain ? WRONG_WEIGHT : 1);
  const cams = rows.filter(({ alike }) => alike >= IS_CAM).length;
  const others = rows.length - cams;
  return rows.map((row) => {
    const isCam = row.alike >= IS_CAM;
    return { features: row.features, isCam, weight: isCam ? (CAM_SHARE * others) / cams : weightOf(row) };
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
  const withCam = rated.filter(({ hasCam }) => hasCam);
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
