import { basename } from 'node:path';
import type { FacecamAnalysis } from '../../shared/facecams/answer.ts';
import { devSetting } from '../dev-settings.ts';
import { templateUsesFacecam } from '../templates/new-clip-template.ts';
import { analyseFacecams } from './analyses.ts';
import { facecamLending, type VodRange } from './lending.ts';
import { identifyStreamer } from './streamers/identify-streamer.ts';
import { facecamConfigFor } from './streamers/streamer-config.ts';

/** Looks for the cams of a new clip before the Editor opens it. Never fails. */
export async function prefetchFacecams(
  path: string,
  seconds: number,
  streamerId: string | null,
  range?: VodRange,
): Promise<void> {
  if (range) facecamLending.add(path, seconds, range);
  try {
    const streamer = streamerId ?? (await identifyStreamer(path, basename(path), seconds));
    const { cfg } = await facecamConfigFor(streamer);
    const answered = (found: FacecamAnalysis) => facecamLending.checked(path, found);
    const turn = () => facecamLending.turn(path);
    // Somebody else's analysis of the same file may have answered, without telling the clips nearby.
    answered(await analyseFacecams(path, seconds, cfg, { turn, answered }));
  } catch (error) {
    facecamLending.failed(path, error);
    console.warn('[facecam] prefetch failed:', error);
  }
}

/** Runs the work only if the streamer's new clips get a look with facecams. Never fails. */
export async function whenTemplateKeepsFacecam(streamerId: string | null, work: () => unknown): Promise<void> {
  // Six streams of a test would keep the whole machine busy.
  if (devSetting('STROVIA_NEW_CLIP_FACECAMS') === 'off') return;
  try {
    if (await templateUsesFacecam(streamerId)) await work();
  } catch (error) {
    console.warn('[facecam] prefetch failed:', error);
  }
}
