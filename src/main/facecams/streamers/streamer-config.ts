import type { AnalysisConfig } from '../process/rules/analysis-config.ts';
import { sharedLayout } from '../shared-layouts/fetch-layouts.ts';
import { loadFaceModel } from './face-model.ts';
import { knownCamBoxes } from './positions.ts';
import { type StreamerMemory, streamerMemory } from './streamer-memory.ts';

/** What every analysis is asked with. */
const BASE_CONFIG: Partial<AnalysisConfig> = { id_add_thr: 1.5 };

/** What is known of a streamer, and how that steers the analysis of their videos. */
export async function facecamConfigFor(
  streamerId: string | null,
): Promise<{ mine: StreamerMemory | undefined; cfg: Partial<AnalysisConfig> }> {
  const mine = streamerId === null ? undefined : await streamerMemory(streamerId);
  const shared = streamerId === null ? undefined : sharedLayout(streamerId);
  if (!mine && !shared) return { mine, cfg: BASE_CONFIG };
  const { chosen = [], positions = [], faces: ownFaces = [] } = mine ?? {};
  const priors = knownCamBoxes(chosen, positions, Date.now() / 1000, shared?.positions);
  const faces = ownFaces.length > 0 ? ownFaces : (shared?.faces ?? []);
  const knowsFaces = faces.length > 0 && (await loadFaceModel());
  return { mine, cfg: { ...BASE_CONFIG, priors, ...(knowsFaces ? { id_refs: faces } : {}) } };
}
