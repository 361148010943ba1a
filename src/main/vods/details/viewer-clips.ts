import { z } from 'zod';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import { fittingEntries } from '../../../shared/repair.ts';
import type { ViewerClip } from '../../../shared/vods/vod-details.ts';
import { askHelix } from '../../live/sites/helix.ts';
import { helixBaseUrl } from '../../live/sites/site-addresses.ts';
import { withTwitchAccess } from '../../live/twitch/twitch-access.ts';
import { twitchAccessToken } from '../../live/twitch/twitch-connection.ts';
import type { OpenVod } from '../open/open-vods.ts';
import { type ClipWindow, clipWindows, quarterWindows } from './clip-windows.ts';
import type { TwitchVod } from './twitch-vod.ts';

type Ask = (address: string) => Promise<unknown>;
type Owned = Pick<TwitchVod, 'ownerId' | 'createdAt' | 'seconds'>;

/** Lists them for users without a connection to Twitch. */
let listElsewhere: (vod: VodId) => Promise<readonly ViewerClip[] | null> = async () => null;

export const listClipsElsewhere = (list: typeof listElsewhere) => {
  listElsewhere = list;
};

/** The clips that viewers made of a VOD, the most viewed first; null when nobody can be asked. */
export async function viewerClips({ ownerId, createdAt, seconds }: Owned, { id, link }: Pick<OpenVod, 'id' | 'link'>) {
  if (ownerId === null || createdAt === null) return null;
  try {
    if ((await twitchAccessToken()) === null) return await listElsewhere(id);
    const windows = clipWindows(createdAt, seconds, Date.now());
    return await withTwitchAccess((access) =>
      readClips((address) => askHelix(address, access), windows, ownerId, link.id),
    );
  } catch (error) {
    console.warn("[vod] Twitch's clips couldn't be read:", error);
    return null;
  }
}

const READERS = 4;
const MOST_PAGES = 120;
const PAGES_IN_WINDOW = 10;

interface Task {
  readonly window: ClipWindow;
  readonly cursor: string | null;
  /** How many pages of the window were read before. */
  readonly page: number;
}

/** Several pages at once. Twitch ends long lists early, so that a window with many clips is cut up. */
export async function readClips(
  ask: Ask,
  windows: readonly ClipWindow[],
  ownerId: string,
  videoId: string,
): Promise<ViewerClip[]> {
  const tasks = windows.map((window): Task => ({ window, cursor: null, page: 0 }));
  const clips = new Map<string, ViewerClip>();
  let pages = 0;
  let failed = false;

  async function read() {
    for (let task = tasks.shift(); task && !failed && pages < MOST_PAGES; task = tasks.shift()) {
      pages += 1;
      const answer = await ask(clipsAddress(ownerId, task)).catch((error) => {
        failed = true;
        throw error;
      });
      const { found, cursor } = readHelixClips(answer, videoId);
      for (const clip of found) clips.set(clip.id ?? `${clip.start} ${clip.by} ${clip.seconds}`, clip);
      if (!cursor) continue;
      const page = task.page + 1;
      if (page < PAGES_IN_WINDOW) tasks.push({ ...task, cursor, page });
      else tasks.push(...quarterWindows(task.window).map((window) => ({ window, cursor: null, page: 0 })));
    }
  }

  await Promise.all(Array.from({ length: READERS }, read));
  return [...clips.values()].sort((one, other) => other.views - one.views);
}

function clipsAddress(ownerId: string, { window, cursor }: Task): string {
  const query = new URLSearchParams({
    broadcaster_id: ownerId,
    started_at: new Date(window.from).toISOString(),
    ended_at: new Date(window.to).toISOString(),
    first: '100',
    ...(cursor && { after: cursor }),
  });
  return `${helixBaseUrl()}/clips?${query}`;
}

const Text = z.string().catch('');
const ClipSchema = z.object({
  id: z.string().min(1).optional().catch(undefined),
  video_id: z.string(),
  vod_offset: z.number(),
  duration: z.number().catch(30),
  title: Text,
  view_count: z.number().catch(0),
  creator_name: Text,
  game_id: z.string().min(1).optional().catch(undefined),
});
const PageSchema = z.object({
  data: z.array(z.unknown()),
  pagination: z
    .object({ cursor: z.string().min(1) })
    .nullable()
    .catch(null),
});

function readHelixClips(answer: unknown, videoId: string) {
  const { data, pagination } = PageSchema.parse(answer);
  const found = fittingEntries(data, ClipSchema)
    .filter((clip) => clip.video_id === videoId)
    .map(
      ({ id, game_id: game, ...clip }): ViewerClip => ({
        start: clip.vod_offset,
        seconds: clip.duration,
        title: clip.title,
        views: clip.view_count,
        by: clip.creator_name,
        ...(id && { id }),
        ...(game && { game }),
      }),
    );
  return { found, cursor: pagination?.cursor ?? null };
}
