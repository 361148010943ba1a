import { highlightsKey } from '../../shared/highlights/vod-key.ts';
import { type HighlightsKey, type VodId, vodKey } from '../../shared/links/vod-ids.ts';
import type { UsageProps } from '../reports/usage-props.ts';
import { findVod, type OpenVod, renewVod } from '../vods/open/open-vods.ts';
import { lengthNow, vodTitle } from '../vods/open/vod-info.ts';
import { highlightsSource, lowestHlsVideo, type VodSource } from './decoding/vod-source.ts';
import type { HighlightsVod } from './job/highlights-vod.ts';
import { spokenLanguage } from './job/languages.ts';

/** What the service calls an opened VOD; null for one that it doesn't know. */
export function keyOfVod(id: VodId): HighlightsKey | null {
  const vod = findVod(id);
  return vod && highlightsKey(vodKey(vod.link.platform, vod.link.id));
}

/** An opened VOD as its highlights need it; null for one that can have none. */
export async function vodForHighlights(id: VodId): Promise<HighlightsVod | null> {
  const vod = findVod(id);
  const key = keyOfVod(id);
  const seconds = vod && (vod.growing ? await lengthNow(vod) : vod.info.duration);
  if (!vod || !key || !seconds) return null;
  const { info, link, growing } = vod;
  return {
    key,
    seconds,
    channel: (info.uploaderId ?? info.uploader ?? '').replace(/^@/, '').trim() || link.id,
    title: vodTitle(vod),
    source: highlightsSource(info.formats),
    growing,
    language: spokenLanguage(info.language),
  };
}

/** Where an opened VOD can be fetched after its addresses have expired. */
export async function freshHighlightsSource(id: VodId): Promise<VodSource | null> {
  const vod = findVod(id);
  if (!vod) return null;
  await renewVod(vod);
  return highlightsSource(vod.info.formats);
}

/** The smallest pictures of a VOD, for what the viewer shows of it. */
export interface PicturedVod {
  readonly key: HighlightsKey;
  readonly playlist: string;
}

/** Null for VODs of YouTube, whose pictures come from the site itself, and for those without a playlist. */
export function vodCapturePlaylist(id: VodId): PicturedVod | null {
  const vod = findVod(id);
  const key = keyOfVod(id);
  const playlist = vod && vod.link.platform !== 'youtube' ? lowestHlsVideo(vod.info.formats) : null;
  return key && playlist ? { key, playlist } : null;
}

/** What usage events tell of a VOD. */
export function vodEventProps(vod: OpenVod | null): UsageProps {
  const seconds = vod?.info.duration;
  return {
    site: vod?.link.platform ?? null,
    vod_channel: vod?.info.uploader ?? null,
    vodSeconds: seconds === undefined || seconds === null ? null : Math.round(seconds),
  };
}
