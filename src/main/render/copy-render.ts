import { rm } from 'node:fs/promises';
import type { Project } from '../../shared/project/document.ts';
import {
  copyArgs,
  copyCandidate,
  copyStartTime,
  decodeCheckArgs,
  keyframeProbeArgs,
  probeStreamsArgs,
  startsOnKeyframe,
} from '../../shared/render/copy-clip.ts';
import type { LoudnessLevel } from '../../shared/render/sound-filters.ts';
import { ROUNDING } from '../../shared/render/source-stop.ts';
import { runFfmpeg, runFfprobe } from '../tools/ffmpeg.ts';
import { lastPicture } from '../tools/media-length.ts';
import { probeMedia } from '../tools/media-probe.ts';

const CHECK_TIMEOUT_MS = 300_000;
const LENGTH_TOLERANCE = 0.25;

/** Makes the video by copying, where that gives what encoding would give. Whatever goes wrong, it can be encoded. */
export async function tryCopyRender(
  project: Project,
  output: string,
  loudness: LoudnessLevel | null,
  signal: AbortSignal,
): Promise<boolean> {
  const candidate = copyCandidate(project);
  if (!candidate) return false;
  const { clip, media } = candidate;
  let problem: unknown;
  try {
    const fps = media.fps ?? 0;
    const start = copyStartTime(await probeJson(probeStreamsArgs(media.path)), fps);
    if (start === undefined) return false;
    const from = start + clip.in;
    if (!startsOnKeyframe(await probeJson(keyframeProbeArgs(media.path, from)), from, fps)) return false;

    const limits = { background: true, timeoutMs: CHECK_TIMEOUT_MS, signal };
    const copy = await runFfmpeg(copyArgs(project, candidate, output, loudness), limits);
    problem = copy.stderr;
    if (copy.code === 0 && (await isSound(output, clip.duration, limits))) return true;
  } catch (error) {
    problem = error;
  }
  if (!signal.aborted) console.warn("[render] couldn't copy this clip, rendering it:", problem);
  await rm(output, { force: true }).catch(() => {});
  return false;
}

async function probeJson(args: readonly string[]) {
  return JSON.parse((await runFfprobe(args)).stdout);
}

async function isSound(path: string, seconds: number, limits: Parameters<typeof runFfmpeg>[1]): Promise<boolean> {
  const decoded = await runFfmpeg(decodeCheckArgs(path), limits);
  if (decoded.code !== 0 || decoded.stderr.trim() !== '') return false;
  const length = (await probeMedia(path))?.duration ?? 0;
  if (Math.abs(length - seconds) >= LENGTH_TOLERANCE) return false;
  // Pictures are stored in another order than they are shown: a cut may have taken some from beyond it.
  const last = await lastPicture(path);
  return last !== null && last < seconds - ROUNDING;
}
