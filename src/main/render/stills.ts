import { readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { DrawnImage } from '../../bridge/channels/render.ts';
import type { Project } from '../../shared/project/document.ts';
import { frameAt, stillRange } from '../../shared/render/chunk-plan.ts';
import { stillArgs } from '../../shared/render/render-args.ts';
import type { SourceFacts } from '../../shared/render/source-facts.ts';
import { makeTempFolder } from '../tools/own-temp.ts';
import { runGraph } from './run-graph.ts';
import { sourceFacts } from './source-facts.ts';
import { withFormats } from './with-formats.ts';

const HEIGHT = 480;
const TIMEOUT_MS = 30_000;
const underWay = new Set<AbortController>();

/** One moment of an edit as its render will look, as the address of a JPEG; null when there is nothing to draw. */
export async function renderStill(
  project: Project,
  pictures: readonly DrawnImage[],
  seconds: number,
): Promise<string | null> {
  const stop = new AbortController();
  underWay.add(stop);
  try {
    const jpeg = await drawStill(project, pictures, seconds, { height: HEIGHT, signal: stop.signal });
    return jpeg && `data:image/jpeg;base64,${jpeg.toString('base64')}`;
  } finally {
    underWay.delete(stop);
  }
}

interface StillOptions {
  height: number;
  signal: AbortSignal;
}

/** The same as the bytes of a JPEG. */
export async function drawStill(
  edit: Project,
  pictures: readonly DrawnImage[],
  seconds: number,
  { height, signal }: StillOptions,
): Promise<Buffer | null> {
  const folder = await makeTempFolder('still-');
  try {
    const drawn = pictures.map(({ id, png: _, ...size }, index) => [id, { ...size, path: `${index}.png` }]);
    await Promise.all(pictures.map(({ png }, index) => writeFile(join(folder, `${index}.png`), png)));
    const output = join(folder, 'still.jpg');
    const project = await withFormats(edit);
    const frame = frameAt(project, seconds);
    const range = stillRange(project, frame);
    const build = (sources: SourceFacts) =>
      stillArgs(project, { output, texts: Object.fromEntries(drawn), sources }, frame, range, height);
    const args = build(await sourceFacts(project, build));
    if (!args) return null;
    const limits = { background: true, cwd: folder, timeoutMs: TIMEOUT_MS, signal };
    const { code, stderr } = await runGraph(args, join(folder, 'filter.txt'), limits);
    if (code !== 0) throw new Error(`FFmpeg couldn't make the picture: ${stderr.trim().slice(-400)}`);
    return await readFile(output);
  } finally {
    await rm(folder, { recursive: true, force: true }).catch(() => {});
  }
}

/** Their requests fail. */
export function stopRenderStills() {
  for (const stop of underWay) stop.abort();
  underWay.clear();
}
