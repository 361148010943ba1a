import { z } from 'zod';
import type { Media } from '../../shared/project/media.ts';
import { request } from '../channel.ts';
import { entriesOf, Text } from '../checks.ts';

/** A media item whose file is gone. */
const LostMediaSchema = z.object({ id: Text, kind: z.enum(['video', 'audio', 'image']), duration: z.number() });
export type LostMedia = z.infer<typeof LostMediaSchema>;

/** What became of looking for a lost file: those found, itself and others beside it, by media id. */
export type FoundMedia =
  | { readonly status: 'found'; readonly found: Readonly<Record<string, { path: string; name: string }>> }
  /** "different": the chosen file can't be the same one. */
  | { readonly status: 'different' | 'unreadable' | 'cancelled' };

export interface ImportedMedia {
  readonly items: readonly Media[];
  /** By file name. */
  readonly refused: readonly { readonly name: string; readonly why: 'animated-webp' }[];
  /** The names of files that hold no picture and no sound, or are damaged. */
  readonly unread: readonly string[];
}
const noMedia: ImportedMedia = { items: [], refused: [], unread: [] };

export const mediaRequests = {
  missingMedia: request<(mediaIds: string[]) => string[]>('media:missing', [z.array(Text).max(1000)], {
    otherwise: [],
  }),
  findMedia: request<(target: LostMedia, others: LostMedia[]) => FoundMedia>(
    'media:find',
    [LostMediaSchema, entriesOf(LostMediaSchema, 1000)],
    { otherwise: { status: 'cancelled' } },
  ),
  pastePicture: request<(bytes: Uint8Array) => ImportedMedia>('media:pastePicture', [z.instanceof(Uint8Array)], {
    otherwise: noMedia,
  }),
};
