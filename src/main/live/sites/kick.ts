import { z } from 'zod';
import { normalizeHandle } from '../../../shared/accounts/handle.ts';
import { type LiveStatus, OFFLINE } from '../../../shared/live/live-status.ts';
import { askSite, SiteRefusal } from './ask-site.ts';
import { askInBrowser } from './browser-requests.ts';
import { kickBaseUrl } from './site-addresses.ts';
import { timeIn } from './time-in.ts';

/** Nobody promises what Kick's own pages get: whatever doesn't fit counts as unknown. */
const Text = z.string().min(1).nullable().catch(null);
const ChannelSchema = z.object({
  user: z.object({ profile_pic: Text }).nullable().catch(null),
  playback_url: Text,
  livestream: z
    .object({
      viewer_count: z.number().nullable().catch(null),
      session_title: Text,
      categories: z.array(z.object({ name: Text })).catch([]),
      created_at: Text,
    })
    .nullable(),
});

interface KickChannel {
  readonly status: LiveStatus;
  /** The playlist of all its qualities. */
  readonly playbackUrl: string | null;
}

/** Once it was, there is no use in knocking again. */
let isTurnedAway = false;

/** Asks Kick; it turns away what doesn't look like a browser, so the second try goes through ours. */
export async function askKick(path: string, limitMs?: number): Promise<unknown> {
  const address = `${kickBaseUrl()}${path}`;
  if (isTurnedAway) return askInBrowser(address, limitMs);
  try {
    return await askSite(address, { ...(limitMs !== undefined && { limitMs }) });
  } catch (error) {
    if (!(error instanceof SiteRefusal && error.status === 403)) throw error;
    isTurnedAway = true;
    return askInBrowser(address, limitMs);
  }
}

export async function kickChannel(slug: string): Promise<KickChannel> {
  try {
    const name = encodeURIComponent(normalizeHandle(slug).toLowerCase());
    return readKickChannel(await askKick(`/api/v2/channels/${name}`));
  } catch (error) {
    // The channel has another name now, or is closed: whoever waited for its status would wait for ever.
    if (error instanceof SiteRefusal && error.status === 404) return { status: OFFLINE, playbackUrl: null };
    throw error;
  }
}

function readKickChannel(answer: unknown): KickChannel {
  const { user, playback_url: playbackUrl, livestream } = ChannelSchema.parse(answer);
  const status = { ...OFFLINE, avatarUrl: user?.profile_pic ?? null };
  if (!livestream) return { status, playbackUrl };
  const { viewer_count: viewers, session_title: title, categories, created_at: created } = livestream;
  const live = { live: true, viewers, title, category: categories[0]?.name ?? null, startedAt: timeIn(created) };
  return { status: { ...status, ...live }, playbackUrl };
}
