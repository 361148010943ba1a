/*
 * Maps each request of the highlights service to a path, a method and a body, and leaves sending,
 * repeating and counting to the requester's `ask`. Where a refusal is an ordinary answer, a
 * `refused` function turns it into a value; returning undefined leaves it to the requester, which
 * throws or tries again. The answer types are claims about the service's JSON and aren't checked
 * here.
 */
import type { z } from 'zod';
import type { HighlightSpan, NotAClip } from '../../../shared/highlights/not-a-clip.ts';
import type {
  AllowanceAnswer,
  CaptionAnswer,
  ClaimAnswer,
  ClipsAnswer,
  FailedAnswer,
  HandBackAnswer,
  JobStateAnswer,
  ListingAnswer,
} from '../../../shared/highlights/service-answers.ts';
import type {
  CaptionAsk,
  Claim,
  ClipsSchema,
  FailedWhy,
  HandBackWhy,
  ListSchema,
  PartRecord,
  PicturesSchema,
  UsedSchema,
} from '../../../shared/highlights/service-requests.ts';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';
import type { ServiceRequester } from './service-requester.ts';

type Bytes = Uint8Array<ArrayBuffer>;

/** A highlight's picture, with the moment that it is of. */
export interface SentPicture {
  readonly time: number;
  readonly bytes: Bytes;
}

/**
 * Derived from the function below, so a request added there is part of the type at once.
 */
export type HighlightsApi = ReturnType<typeof createHighlightsApi>;

/** What the highlights service does, one function for each request. */
export const createHighlightsApi = ({ ask, sent }: ServiceRequester) => ({
  sent,
  allowance: (signal: AbortSignal) => ask<AllowanceAnswer>('/allowance', { signal }),
  /** `open`: the user has just opened the VOD. */
  state: (key: HighlightsKey, signal: AbortSignal, open = false) =>
    ask<JobStateAnswer>(`/${key}${open ? '?open=1' : ''}`, { signal }),
  claim: (key: HighlightsKey, json: Claim, signal: AbortSignal) =>
    ask<ClaimAnswer>(`/${key}/claim`, { method: 'POST', json, signal }),
  handBack: (key: HighlightsKey, why: HandBackWhy, signal: AbortSignal) =>
    ask<HandBackAnswer>(`/${key}/hand-back`, {
      method: 'POST',
      json: { why },
      signal,
      // A 404 becomes an answer of the usual shape, so callers need no special case for it.
      refused: (status) => (status === 404 ? { answer: 'none', because: 'nobody' } : undefined),
    }),
  failed: (key: HighlightsKey, why: FailedWhy, signal: AbortSignal) =>
    ask<FailedAnswer | null>(`/${key}/failed`, {
      method: 'POST',
      json: { why },
      signal,
      // Null counts as an answer here, since the requester tests for undefined alone.
      refused: (status) => (status === 404 ? null : undefined),
    }),
  list: (key: HighlightsKey, json: z.infer<typeof ListSchema>, signal: AbortSignal) =>
    ask<ListingAnswer>(`/${key}/list`, { method: 'POST', json, signal }),
  clips: (key: HighlightsKey, json: z.infer<typeof ClipsSchema>, signal: AbortSignal) =>
    ask<ClipsAnswer>(`/${key}/clips`, { method: 'POST', json, signal }),
  /** The highlight at this time was clipped, or its caption used. */
  used: async (key: HighlightsKey, time: number) => {
    // Takes no signal, so a caller can't break it off, and the answer is dropped.
    await ask(`/${key}/used`, { method: 'POST', json: { time } satisfies z.infer<typeof UsedSchema> });
  },
  /** The frames are joined end to end. */
  putPart: async (key: HighlightsKey, part: number, meta: PartRecord, frames: Bytes, signal: AbortSignal) => {
    // `bytes` is added to the sent total once the upload has arrived, however many tries it took.
    await ask(`/${key}/parts/${part}`, {
      method: 'PUT',
      upload: { meta, file: { name: 'frames', bytes: frames } },
      bytes: JSON.stringify(meta).length + frames.length,
      signal,
    });
  },
  putPictures: async (key: HighlightsKey, pictures: readonly SentPicture[], signal: AbortSignal) => {
    // All pictures go out as one block in the order of the list, which `meta` below has to share:
    // lengths of 3 and 2 mean that the second picture starts at byte 3.
    const bytes = new Uint8Array(Buffer.concat(pictures.map((picture) => picture.bytes)));
    await ask(`/${key}/pictures`, {
      method: 'PUT',
      upload: {
        meta: {
          pictures: pictures.map((picture) => ({ time: picture.time, bytes: picture.bytes.length })),
        } satisfies z.infer<typeof PicturesSchema>,
        file: { name: 'pictures', bytes },
      },
      bytes: bytes.length,
      signal,
    });
  },
  // Without a picture the form holds `meta` alone and adds nothing to the sent bytes.
  askCaption: (key: HighlightsKey, meta: CaptionAsk, picture: Bytes | null, signal: AbortSignal) =>
    ask<CaptionAnswer | 'picture_needed'>(`/${key}/captions`, {
      method: 'POST',
      upload: { meta, ...(picture && { file: { name: 'picture', bytes: picture } }) },
      bytes: picture?.length ?? 0,
      signal,
      // Status and word both have to match; any other 400 is thrown as a `ServiceRefusedError`.
      refused: (status, { error }) => (status === 400 && error === 'picture_needed' ? error : undefined),
    }),
  // Encoded, so that a slash or question mark in the id can't change the path.
  caption: (id: string, signal: AbortSignal) => ask<CaptionAnswer>(`/captions/${encodeURIComponent(id)}`, { signal }),
});

/** What the user says of highlights that are none. */
export const createNotAClipApi = ({ ask }: ServiceRequester) => ({
  set: async (key: HighlightsKey, mark: NotAClip) => {
    // It isn't worth a second try.
    const refused = (status: number) => (status === 429 ? {} : undefined);
    await ask(`/${key}/not-a-clip`, { method: 'PUT', json: mark, refused });
  },
  undo: async (key: HighlightsKey, { start, end }: HighlightSpan) => {
    // Only the span is sent, even if the caller passes a whole mark with its reason and comment.
    await ask(`/${key}/not-a-clip`, { method: 'DELETE', json: { start, end } });
  },
});
