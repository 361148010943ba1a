import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import { findStreamer } from '../../../shared/accounts/streamers.ts';
import { boxIoU } from '../../../shared/facecams/overlap.ts';
import { accountsNow } from '../../accounts/accounts-store.ts';
import type { SegmentFile } from '../../hls/segment-runs.ts';
import type { KnownCam } from '../memory/positions.ts';
import { knownStreamer } from '../streamers/streamer-config.ts';

const LIVE_CAMS_MAX = 6;
/** Less alike, two boxes are two cams. */
const LIVE_NEW_CAM_IOU = 0.6;

/** A recording whose cams are followed while it grows. */
export interface LiveSession {
  readonly id: string;
  readonly streamer: Pick<Streamer, 'platform' | 'channel'>;
  /** The newest segments. */
  recent: readonly SegmentFile[];
  /** Cams that a search has found in this stream. */
  found: readonly KnownCam[];
}

export const sessionStreamerId = ({ streamer }: LiveSession) => findStreamer(accountsNow(), streamer)?.id ?? null;

/** Where the cams are expected: where the streamer has had them, and where they were found in this stream. */
export async function livePositions(session: LiveSession): Promise<KnownCam[]> {
  const { cams = [] } = (await knownStreamer(sessionStreamerId(session))) ?? {};
  return mergeCamBoxes(
    cams.filter(({ kind }) => kind === 'boxed'),
    session.found,
  );
}

/** The known cams, and the new ones that lie elsewhere. */
export function mergeCamBoxes(known: readonly KnownCam[], added: readonly KnownCam[]): KnownCam[] {
  const merged = known.map(({ box, kind }): KnownCam => ({ box, kind }));
  for (const { box, kind } of added) {
    const isNew = kind === 'boxed' && merged.every((cam) => boxIoU(cam.box, box) < LIVE_NEW_CAM_IOU);
    if (isNew) merged.push({ box, kind });
  }
  return merged.slice(0, LIVE_CAMS_MAX);
}
