import type { FailureReason } from '../words/failure.ts';
import type { Site } from './site-hosts.ts';
import type { VodId } from './vod-ids.ts';

/** What a site says about a link that it doesn't let us open. */
export type SiteRefusal =
  | 'private'
  | 'age-restricted'
  | 'members-only'
  | 'region'
  | 'busy'
  | 'gone'
  | 'not-started'
  | 'no-video'
  | 'restricted';

export type LinkRefusal = SiteRefusal | 'not-a-link' | 'live-elsewhere' | 'not-playable' | FailureReason;

/** What a pasted text opens. */
export type ResolvedLink =
  /** Ready to be watched in the viewer. */
  | { readonly ok: true; readonly action: 'vod'; readonly vodId: VodId }
  /** A channel's live stream; the name is what a streamer who isn't in the list yet is called. */
  | {
      readonly ok: true;
      readonly action: 'live';
      readonly platform: Site;
      readonly channel: string;
      readonly name: string;
    }
  /** A video to fetch as a whole, by `downloadLink` with this address and title. */
  | { readonly ok: true; readonly action: 'download'; readonly url: string; readonly title: string }
  /** The message is for the user, in their language. */
  | { readonly ok: false; readonly reason: LinkRefusal; readonly message: string };
