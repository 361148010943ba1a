import type { OverlayDetails } from '../../../shared/settings/overlay-details.ts';

/** As a site gave them: whatever is missing stays as it was. */
export type ReadDetails = { [Detail in keyof OverlayDetails]?: OverlayDetails[Detail] | undefined };

/** What a site told about a post, before anything else is asked for. */
export interface Post {
  details: ReadDetails;
  /** Addresses of pictures. */
  picture: string | null;
  soundPicture: string | null;
  more: FollowUps;
}

/** What another request could still tell. */
export interface FollowUps {
  /** The song inside the creator's own sound, as the music search numbers it. */
  appleSong?: string;
  /** The YouTube handle that may be verified. */
  channel?: string;
  /** The song whose cover is wanted. */
  coverOf?: { song: string; artist: string };
}

export type PostRead = { ok: true; post: Post } | { ok: false; problem: 'private' | 'notFound' | 'unread' };

export const UNREAD_POST = { ok: false, problem: 'unread' } as const;
