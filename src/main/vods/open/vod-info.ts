import type { VodId } from '../../../shared/links/vod-ids.ts';
import type { VodInfo, VodPlayback } from '../../../shared/vods/vod-info.ts';
import { findVod, type OpenVod, withAddresses } from './open-vods.ts';
import { vodAddress } from './serve-vods.ts';

/** What the viewer shows of an opened VOD; null for one that isn't open in this run. */
export async function vodInfoOf(id: VodId): Promise<VodInfo | null> {
  const vod = findVod(id);
  if (!vod) return null;
  const { key, link, info, growing, playback } = vod;
  const duration = growing ? await lengthNow(vod) : (info.duration ?? 0);
  const { start = 0 } = link;
  const [tallest] = playback.kind === 'hls' ? playback.video : [playback.video];
  return {
    key,
    title: vodTitle(vod),
    duration,
    growing,
    uploader: info.uploader,
    platform: link.platform,
    playback: playbackOf(vod),
    start: start < duration ? start : 0,
    fps: tallest.fps,
    previews: info.pictures && {
      kind: 'sheets',
      ...info.pictures,
      sheets: info.pictures.sheets.map((_, sheet) => vodAddress(vod, `preview/${sheet}`)),
    },
  };
}

export const vodTitle = ({ info, link }: OpenVod) => info.title ?? link.id;

const playbackOf = (vod: OpenVod): VodPlayback =>
  vod.playback.kind === 'hls'
    ? { kind: 'hls', url: vodAddress(vod, 'master.m3u8') }
    : { kind: 'split', video: vodAddress(vod, 'video'), audio: vodAddress(vod, 'audio') };

const LENGTH_LIMIT_MS = 10_000;

/** How long the VOD of a running broadcast is by now; as long as it was last when its playlist can't be read. */
export const lengthNow = async (vod: OpenVod): Promise<number> =>
  (await newestLength(vod)) ??
  Math.max(vod.info.duration ?? 0, ...[...vod.formats.values()].map(({ seconds }) => seconds));

/** In seconds; null when nobody can tell. */
export async function newestLength(vod: OpenVod): Promise<number | null> {
  const [format] = vod.formats.values();
  if (!format) return vod.info.duration;
  try {
    await withAddresses(vod, () => format.read(AbortSignal.timeout(LENGTH_LIMIT_MS), true));
    return format.seconds || vod.info.duration;
  } catch (error) {
    console.warn("[vod] the newest minutes aren't known:", error);
    return null;
  }
}
