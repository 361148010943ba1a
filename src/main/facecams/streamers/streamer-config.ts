import { type KnownCam, knownCamBoxes } from '../memory/positions.ts';
import { type StreamerMemory, streamerMemory } from '../memory/streamer-memory.ts';
import type { AnalysisConfig } from '../process/rules/analysis-config.ts';
import { sharedLayout } from '../shared-layouts/fetch-layouts.ts';
import { loadFaceModel } from './face-model.ts';

/** What every analysis is asked with. */
const BASE_CONFIG: Partial<AnalysisConfig> = { id_add_thr: 1.5 };

interface KnownStreamer {
  readonly mine: StreamerMemory | undefined;
  /** Where the cams may be expected. */
  readonly cams: KnownCam[];
  readonly faces: readonly number[][];
}

/** What the user's choices tell of a streamer, and what others share; null when nobody knows anything. */
export async function knownStreamer(streamerId: string | null): Promise<KnownStreamer | null> {
  if (streamerId === null) return null;
  const mine = await streamerMemory(streamerId);
  const shared = sharedLayout(streamerId);
  if (!mine && !shared) return null;
  const { chosen = [], positions = [], faces = [] } = mine ?? {};
  return {
    mine,
    cams: knownCamBoxes(chosen, positions, Date.now() / 1000, shared?.positions),
    faces: faces.length > 0 ? faces : (shared?.faces ?? []),
  };
}

/** How what is known of a streamer steers the analysis of their videos. */
export async function facecamConfigFor(
  streamerId: string | null,
): Promise<{ mine: StreamerMemory | undefined; cfg: Partial<AnalysisConfig> }> {
  const known = await knownStreamer(streamerId);
  if (!known) return { mine: undefined, cfg: BASE_CONFIG };
  const { mine, cams: priors, faces } = known;
  const knowsFaces = faces.length > 0 && (await loadFaceModel());
  return { mine, cfg: { ...BASE_CONFIG, priors, ...(knowsFaces ? { id_refs: faces } : {}) } };
}
