import type { FacecamAnalysis, FacecamAnswer } from '../../shared/facecams/answer.ts';
import { boxIoU } from '../../shared/facecams/overlap.ts';
import type { Media } from '../../shared/project/media.ts';
import { analyseFacecams } from './analyses.ts';
import { facecamLending } from './lending.ts';
import type { KnownCam } from './memory/positions.ts';
import { identifyStreamer } from './streamers/identify-streamer.ts';
import { facecamConfigFor } from './streamers/streamer-config.ts';

const REMEMBERED_IOU = 0.5;

/** The cams of a video in the open project, and those that the user chose for its streamer before. */
export async function facecamsForEditor(
  { path, name, duration }: Pick<Media, 'path' | 'name' | 'duration'>,
  projectStreamerId: string | null,
): Promise<FacecamAnswer> {
  const streamerId = projectStreamerId ?? (await identifyStreamer(path, name, duration));
  const { mine, cfg } = await facecamConfigFor(streamerId);
  const answered = (found: FacecamAnalysis) => facecamLending.checked(path, found);
  const analysis = await (facecamLending.forEditor(path) ??
    analyseFacecams(path, duration, cfg, { editor: true, answered }));
  const { stretches, found, fullframe, guess } = analysis;
  return { stretches, found, fullframe, guess, streamerId, remembered: rememberedIn(analysis, mine?.chosen ?? []) };
}

/** The chosen cams that show in this video, and when: one that is missing today would show a piece of the game. */
export function rememberedIn(
  { stretches }: Pick<FacecamAnalysis, 'stretches'>,
  chosen: readonly KnownCam[],
): FacecamAnswer['remembered'] {
  const isAlike = (one: KnownCam, other: KnownCam) =>
    one.kind === other.kind && boxIoU(one.box, other.box) >= REMEMBERED_IOU;
  const known = stretches.filter(({ cams }) => cams.some((cam) => chosen.some((own) => isAlike(cam, own))));
  if (known.length === 0) return null;
  return {
    cams: chosen.filter((own) => known.some(({ cams }) => cams.some((cam) => isAlike(cam, own)))),
    stretches: known.map(({ start, end }) => [start, end]),
  };
}
