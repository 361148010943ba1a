import type { VodId } from '../../../shared/links/vod-ids.ts';
import { EMPTY_VOD_DETAILS, type VodDetails } from '../../../shared/vods/vod-details.ts';
import { askTwitchWeb } from '../../live/sites/twitch-web.ts';
import { findVod, type OpenVod } from '../open/open-vods.ts';
import { lengthNow } from '../open/vod-info.ts';
import { readTwitchVod, TWITCH_VOD_QUERY } from './twitch-vod.ts';
import { viewerClips } from './viewer-clips.ts';

/** By the VODs' ids: they are gathered once for each opening. */
const gathered = new Map<VodId, Promise<VodDetails>>();

/** What the seek bar shows. It never fails: what a site doesn't tell is missing. */
export function vodDetailsOf(id: VodId): Promise<VodDetails> {
  const vod = findVod(id);
  if (!vod) return Promise.resolve(EMPTY_VOD_DETAILS);
  const known = gathered.get(id) ?? gather(vod);
  gathered.set(id, known);
  return known;
}

async function gather(vod: OpenVod): Promise<VodDetails> {
  const { heat } = vod.info;
  const chapters = vod.info.chapters.map((chapter) => ({ ...chapter, picture: null, key: null }));
  if (vod.link.platform !== 'twitch') return { ...EMPTY_VOD_DETAILS, chapters, heat };
  try {
    const answer = await askTwitchWeb(TWITCH_VOD_QUERY, { variables: { id: vod.link.id } });
    const twitch = readTwitchVod(answer, vod.growing ? await lengthNow(vod) : (vod.info.duration ?? 0));
    const clips = await viewerClips(twitch, vod);
    return {
      ...EMPTY_VOD_DETAILS,
      chapters: twitch.chapters.length > 0 ? twitch.chapters : chapters,
      muted: twitch.muted,
      clips,
    };
  } catch (error) {
    console.warn("[vod] Twitch didn't say what's in the VOD:", error);
    return { ...EMPTY_VOD_DETAILS, chapters };
  }
}
