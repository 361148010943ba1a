import { randomUUID } from 'node:crypto';
import { choosePlayback, type PlayedFormats } from '../../../shared/links/look-ups/choose-playback.ts';
import type { LinkInfo } from '../../../shared/links/look-ups/link-info.ts';
import type { MediaFormat } from '../../../shared/links/look-ups/media-format.ts';
import type { Site } from '../../../shared/links/site-hosts.ts';
import { sitePage } from '../../../shared/links/site-page.ts';
import type { SourceLink } from '../../../shared/links/source-url.ts';
import { type VodId, type VodKey, vodKey } from '../../../shared/links/vod-ids.ts';
import { lookUpLink } from '../../links/look-up-link.ts';
import { addressGone } from '../fetching/site-errors.ts';
import { createVodFormat, type VodFormat } from './vod-format.ts';

export type VodLink = SourceLink & { readonly platform: Site };

/** A VOD whose link was opened in this run. */
export interface OpenVod {
  readonly id: VodId;
  readonly key: VodKey;
  readonly link: VodLink;
  /** Its page, for those who look for it later. */
  readonly page: string;
  /** As last looked up. */
  info: LinkInfo;
  playback: PlayedFormats;
  /** By their ids; none for plain files. */
  readonly formats: ReadonlyMap<string, VodFormat>;
  /** The broadcast still goes on. */
  readonly growing: boolean;
  /** How often it was looked up. */
  lookUps: number;
  renewing: Promise<void> | null;
  renewedAt: number;
}

const vods = new Map<VodId, OpenVod>();

export const findVod = (id: VodId) => vods.get(id) ?? null;

/** Null when nothing of it can be played here. */
export function addVod(link: VodLink, info: LinkInfo): OpenVod | null {
  const playback = choosePlayback(info.formats);
  if (!playback) return null;
  const id = randomUUID() as string as VodId;
  const vod: OpenVod = {
    id,
    key: vodKey(link.platform, link.id),
    link,
    page: sitePage(link, info.channel ?? undefined),
    info,
    playback,
    formats: new Map(segmented(playback).map((format) => [format.id, createVodFormat(format)])),
    growing: info.isLive,
    lookUps: 1,
    renewing: null,
    renewedAt: Number.NEGATIVE_INFINITY,
  };
  vods.set(id, vod);
  return vod;
}

const segmented = (playback: PlayedFormats): MediaFormat[] =>
  playback.kind === 'hls' ? [...playback.video, ...(playback.audio ? [playback.audio] : [])] : [];

/** Addresses that are refused right after a look-up won't get better by another one. */
const RENEWAL_REST_MS = 10_000;

/** Looks the VOD up again, once for all who wait. Whoever says which look-up they know misses none that came since. */
export async function renewVod(vod: OpenVod, known = vod.lookUps): Promise<void> {
  if (vod.lookUps !== known || performance.now() - vod.renewedAt < RENEWAL_REST_MS) return;
  vod.renewing ??= lookUpAgain(vod).finally(() => {
    vod.renewing = null;
  });
  await vod.renewing;
}

async function lookUpAgain(vod: OpenVod) {
  const info = await lookUpLink(vod.link);
  const playback = choosePlayback(info.formats);
  if (playback?.kind !== vod.playback.kind) throw new Error('the VOD comes in another form now');
  for (const next of segmented(playback)) vod.formats.get(next.id)?.moveTo(next);
  Object.assign(vod, { info, playback, lookUps: vod.lookUps + 1, renewedAt: performance.now() });
}

/** Uses the VOD's addresses, and once more after a new look-up when they have stopped working. */
export async function withAddresses<Answer>(vod: OpenVod, use: () => Promise<Answer>): Promise<Answer> {
  const known = vod.lookUps;
  try {
    return await use();
  } catch (error) {
    if (!addressGone(error)) throw error;
    await renewVod(vod, known);
    return use();
  }
}
