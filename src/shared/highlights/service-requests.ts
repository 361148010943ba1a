import { z } from 'zod';
import { CAPTION_STYLES } from '../settings/choices.ts';
import {
  FRAMES_PER_PART,
  LOUD_PER_PART,
  MAX_FRAME_BYTES,
  MAX_PICTURE_BYTES,
  MAX_PICTURES_PER_REQUEST,
  MAX_VOD_SECONDS,
  MAX_VOICE_CAPTION_LENGTH,
  MAX_VOICE_CAPTIONS,
  MAX_WORDS_PER_PART,
} from './limits.ts';
import { AI_WHY } from './usage-events.ts';

/** What the highlights service is sent. Times are seconds of the VOD. */

const VodSecond = z.number().min(0).max(MAX_VOD_SECONDS);
const Length = z.number().gt(0).max(MAX_VOD_SECONDS);
const Channel = z.string().trim().min(1).max(100);

/** How the clips of viewers were listed. */
const ListedSchema = z.object({
  ms: z.int().min(0).max(3_600_000),
  pages: z.int().min(0).max(100_000),
  clipsPerHour: z.number().min(0).max(1_000_000).nullable(),
});

export const ClaimSchema = z.object({
  /** The length of the VOD now. */
  seconds: Length,
  channel: Channel,
  title: z.string().max(300),
  /** Which kind of speech model hears the VOD. */
  words: z.enum(['large', 'small']),
  growing: z.literal(true).optional(),
  /** Only so far, for now. */
  upTo: Length.optional(),
  why: z.enum(AI_WHY).optional(),
  listed: ListedSchema.optional(),
  /** This computer can't fetch the VOD: what there is will do. */
  soFar: z.literal(true).optional(),
});
export type Claim = z.infer<typeof ClaimSchema>;

export const ListSchema = z.object({ channel: Channel, clips: z.boolean().optional() });
export const ClipsSchema = z.object({
  channel: Channel,
  rough: z.boolean().optional(),
  /** The user asked for more of a list that is there. */
  more: z.boolean().optional(),
});
export const UsedSchema = z.object({ time: VodSecond });

export type HandBackWhy = 'site-refused' | 'site-busy' | 'site-unreachable' | 'tools';
export type FailedWhy = 'gone' | 'offline' | 'error';

const PartWordSchema = z.object({ w: z.string().max(200), s: z.number().min(0), e: z.number().min(0) });
export type PartWord = z.infer<typeof PartWordSchema>;

/** An hour of the VOD, beside its frames. */
export const PartSchema = z.object({
  last: z.boolean(),
  /** "whisper.cpp ggml-small-q5_1" */
  wordsModel: z.string().trim().min(1).max(100),
  words: z.array(PartWordSchema).max(MAX_WORDS_PER_PART),
  /** In decibels, each for half a second. */
  loud: z.array(z.number().min(-200).max(50).nullable()).min(1).max(LOUD_PER_PART),
  /** How many bytes of the upload each frame has. */
  frames: z.array(z.int().min(0).max(MAX_FRAME_BYTES)).max(FRAMES_PER_PART),
});
export type PartRecord = z.infer<typeof PartSchema>;

export const PicturesSchema = z.object({
  pictures: z
    .array(z.object({ time: VodSecond, bytes: z.int().min(1).max(MAX_PICTURE_BYTES) }))
    .min(1)
    .max(MAX_PICTURES_PER_REQUEST),
});

const VoiceSchema = z.array(z.string().trim().min(1).max(MAX_VOICE_CAPTION_LENGTH)).max(MAX_VOICE_CAPTIONS).optional();

export const CaptionAskSchema = z.object({
  /** Its place in the list, from 0; the time tells it from another that has come there since. */
  highlight: z.int().min(0).max(10_000),
  time: VodSecond.optional(),
  /** For highlights whose words the service never got. */
  words: z.array(PartWordSchema).max(4000).optional(),
  style: z.enum(CAPTION_STYLES),
  emojis: z.boolean().default(true),
  hashtags: z.boolean().default(false),
  language: z.enum(['en', 'es', 'pt', 'tr', 'de', 'fr']).optional(),
  voice: z.object({ short: VoiceSchema, detailed: VoiceSchema }).optional(),
});
export type CaptionAsk = z.input<typeof CaptionAskSchema>;
