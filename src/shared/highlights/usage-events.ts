import { z } from 'zod';
import { countUpTo, Seconds } from '../reports/report-fields.ts';
import { CAPTION_STYLES } from '../settings/choices.ts';
import { HIGHLIGHT_LEVELS } from './highlight.ts';
import { HIGHLIGHT_FAILURES } from './highlights-state.ts';
import { MAX_VOD_SECONDS } from './limits.ts';

/** Why the highlights of a VOD are found by listening and not among the viewers' clips. */
export const AI_WHY = ['few-clips', 'no-token', 'paging-limit', 'refused', 'no-clips', 'failed'] as const;
export type AiWhy = (typeof AI_WHY)[number];

const Level = z.enum(HIGHLIGHT_LEVELS);
const Count = countUpTo(100_000);
/** In the list as the service gave it, counted from 1. */
const Place = z.int().min(1).max(100_000);
const Moved = z.number().min(-MAX_VOD_SECONDS).max(MAX_VOD_SECONDS);
const Hours = z.number().min(0).max(10_000).nullable();
const Takes = { choice: z.int().min(1).max(10), choices: countUpTo(10), seen: countUpTo(10) };
const Flag = z.boolean();
const Offered = { next: Flag, seconds: Seconds, charged: Seconds, grace: Flag };

const event = <const Name extends string, Fields extends z.core.$ZodLooseShape>(name: Name, fields: Fields) =>
  z.strictObject({ name: z.literal(name), ...fields });

/** What is told of the use of highlights. Nothing but these fields may reach an event. */
export const HighlightUsageEventSchema = z.discriminatedUnion('name', [
  event('highlights_shown', {
    count: Count,
    veryLikely: Count,
    likely: Count,
    maybe: Count,
    from: z.enum(['saved', 'here', 'elsewhere']),
    waited: Seconds,
    finder: z.enum(['ai', 'audience', 'rough']),
    captionsWaited: Seconds.nullable(),
    captionsReady: Count.nullable(),
    captionsOf: Count.nullable(),
  }),
  event('highlights_listed', {
    free: Flag,
    clipsPerHour: z.number().min(0).max(1_000_000).nullable(),
    clips: Count.nullable(),
    seconds: Seconds,
    pages: Count,
    why: z.enum(AI_WHY).nullable(),
  }),
  event('highlight_opened', {
    level: Level,
    place: Place,
    of: Count,
    at: Seconds,
    seconds: Seconds,
    from: z.enum(['row', 'seekbar', 'arrows', 'next', 'passed']),
    taken: Flag,
  }),
  event('highlight_clipped', {
    level: Level,
    place: Place,
    of: Count,
    seconds: Seconds,
    startMoved: Moved,
    endMoved: Moved,
    caption: z.enum(['written', 'edited', 'none']),
    ...Takes,
    // biome-ignore lint/suspicious/noThenProperty: so the reports name it, and no schema is called.
    then: z.enum(['next', 'stay', 'close']),
  }),
  event('highlight_clip_undone', {
    level: Level,
    place: Place,
    of: Count,
    after: Seconds,
    how: z.enum(['button', 'keys']),
  }),
  event('highlight_caption_asked', {
    level: Level,
    place: Place,
    result: z.enum(['done', 'failed', 'limit', 'paused', 'off']),
    seconds: Seconds,
    style: z.enum(CAPTION_STYLES),
    emojis: Flag,
    hashtags: Flag,
    retry: Flag,
    asked: z.enum(['upfront', 'hand']),
  }),
  event('highlight_caption_style', { level: Level, place: Place, style: z.enum(CAPTION_STYLES) }),
  event('highlight_caption_used', {
    level: Level,
    place: Place,
    how: z.enum(['kept', 'copied']),
    edited: Flag,
    length: Count,
    ...Takes,
  }),
  event('highlights_limit_shown', {
    limit: z.enum(['hours', 'paused', 'captions', 'near']),
    hoursLeft: Hours,
    hoursNeeded: Hours,
  }),
  event('highlights_failed', { failure: z.enum(HIGHLIGHT_FAILURES) }),
  event('highlights_stopped', {
    progress: z.number().min(0).max(1),
    own: Flag,
    captionsReady: Count.nullable(),
    captionsOf: Count.nullable(),
  }),
  event('highlights_offer_shown', {
    fit: z.enum(['whole', 'grace', 'part', 'none', 'free', 'clips']),
    ...Offered,
    left: Seconds.nullable(),
  }),
  event('highlights_offer_pressed', { how: z.enum(['whole', 'part']), ...Offered, waited: Seconds }),
  event('highlights_restarted', { after: z.enum(['stopped', 'failed']) }),
]);
export type HighlightUsageEvent = z.infer<typeof HighlightUsageEventSchema>;
