import type { CamCandidate } from '../boxed/cam-candidate.ts';
import { faceInFrame } from '../boxed/candidates.ts';
import { type Box, FRAME_PIXELS } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import { pairwiseMeanF32 } from '../numbers/sums.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import type { WindowMaps } from '../window/window-maps.ts';

/** Cams over the game, the streamer all over the frame, or nobody. */
export type FrameLayout = 'overlay' | 'fullframe' | 'nocam';

export function frameLayout(
  maps: WindowMaps,
  cams: readonly CamCandidate[],
  config: AnalysisConfig,
  faces: readonly Box[],
): FrameLayout {
  if (cams.some(({ kind }) => kind === 'boxed')) return 'overlay';
  if (fillsFrame(maps, config, faces)) return 'fullframe';
  return cams.length > 0 ? 'overlay' : 'nocam';
}

function fillsFrame({ skin, activity }: WindowMaps, config: AnalysisConfig, faces: readonly Box[]): boolean {
  const moving = activity.filter((_, i) => skin[i]);
  if (moving.length / FRAME_PIXELS >= config.ff_min_skin && pairwiseMeanF32(moving) >= f32(config.ff_min_act)) {
    return true;
  }
  return config.ff_face_area > 0 && faces.some((face) => faceInFrame(face).area >= f32(config.ff_face_area));
}
