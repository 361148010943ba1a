import { z } from 'zod';
import { fittingEntries } from '../../../shared/repair.ts';
import type { VodChapter, VodPart } from '../../../shared/vods/vod-details.ts';
import { timeIn } from '../../live/sites/time-in.ts';

const GAME = 'game { id displayName boxArtURL(width: 72, height: 100) }';

export const TWITCH_VOD_QUERY = `query StroviaVod($id: ID!) {
  video(id: $id) {
    createdAt lengthSeconds owner { id } ${GAME}
    moments(first: 100, momentRequestType: VIDEO_CHAPTER_MARKERS) {
      edges { node { positionMilliseconds durationMilliseconds description details { ... on GameChangeMomentDetails { ${GAME} } } } }
    }
    muteInfo { mutedSegmentConnection { nodes { offset duration } } }
  }
}`;

/** Nobody promises what Twitch's own page gets: each part that is missing leaves only itself out. */
const Text = z.string().min(1).nullable().catch(null);
const Amount = z.number().min(0);
const GameSchema = z.object({ id: Text, displayName: Text, boxArtURL: Text }).nullable().catch(null);
const MomentSchema = z.object({
  node: z.object({
    positionMilliseconds: Amount,
    durationMilliseconds: Amount.catch(0),
    description: Text,
    details: z.object({ game: GameSchema }).nullable().catch(null),
  }),
});
const MutedSchema = z.object({ offset: Amount, duration: z.number().gt(0) });
const List = z.array(z.unknown());
const VideoSchema = z.object({
  createdAt: Text,
  lengthSeconds: Amount.catch(0),
  owner: z.object({ id: Text }).nullable().catch(null),
  game: GameSchema,
  moments: z.object({ edges: List }).catch({ edges: [] }),
  muteInfo: z
    .object({ mutedSegmentConnection: z.object({ nodes: List }) })
    .catch({ mutedSegmentConnection: { nodes: [] } }),
});
const AnswerSchema = z.object({ data: z.object({ video: VideoSchema.nullable() }) });

export interface TwitchVod {
  readonly chapters: readonly VodChapter[];
  readonly muted: readonly VodPart[];
  readonly ownerId: string | null;
  /** When the broadcast began, in epoch ms. */
  readonly createdAt: number | null;
  readonly seconds: number;
}

export function readTwitchVod(answer: unknown, duration: number): TwitchVod {
  const { video } = AnswerSchema.parse(answer).data;
  if (!video) return { chapters: [], muted: [], ownerId: null, createdAt: null, seconds: duration };
  const seconds = duration || video.lengthSeconds;
  const nodes = fittingEntries(video.moments.edges, MomentSchema).map(({ node }) => node);
  const chapters = chaptersOf(nodes, seconds);
  const game = chapterOf(0, seconds, null, video.game);
  return {
    chapters: chapters.length > 0 || !game ? chapters : [game],
    muted: fittingEntries(video.muteInfo.mutedSegmentConnection.nodes, MutedSchema).map((part) => ({
      start: part.offset,
      end: Math.min(part.offset + part.duration, seconds),
    })),
    ownerId: video.owner?.id ?? null,
    createdAt: timeIn(video.createdAt),
    seconds,
  };
}

type Moment = z.infer<typeof MomentSchema>['node'];

function chaptersOf(moments: readonly Moment[], seconds: number): VodChapter[] {
  const named = moments
    .filter(({ details, description }) => details?.game?.displayName || description)
    .sort((one, other) => one.positionMilliseconds - other.positionMilliseconds);
  const chapters: VodChapter[] = [];
  for (const [index, { positionMilliseconds: at, durationMilliseconds: lasts, ...moment }] of named.entries()) {
    const next = named[index + 1]?.positionMilliseconds;
    const end = lasts > 0 ? (at + lasts) / 1000 : next === undefined ? seconds : next / 1000;
    const chapter = chapterOf(at / 1000, Math.min(end, seconds), moment.description, moment.details?.game ?? null);
    const before = chapters.at(-1);
    // The streamer went on with the same game.
    if (chapter && before?.key === chapter.key) chapters[chapters.length - 1] = { ...before, end: chapter.end };
    else if (chapter) chapters.push(chapter);
  }
  return chapters;
}

function chapterOf(start: number, end: number, description: string | null, game: z.infer<typeof GameSchema>) {
  const title = game?.displayName ?? description;
  return title && end > start ? { start, end, title, picture: game?.boxArtURL ?? null, key: game?.id ?? title } : null;
}
