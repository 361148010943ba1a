import type { PictureSheets } from '../links/look-ups/storyboards.ts';
import type { Site } from '../links/site-hosts.ts';
import type { VodKey } from '../links/vod-ids.ts';

/** How the page plays a VOD, by addresses that the main process serves. */
export type VodPlayback =
  /** A master playlist with every height. */
  | { readonly kind: 'hls'; readonly url: string }
  /** Two plain files, for two elements. A file that holds both is given twice. */
  | { readonly kind: 'split'; readonly video: string; readonly audio: string };

/** Pictures along the VOD, in sheets of many cells. */
export interface PreviewSheets extends PictureSheets {
  readonly kind: 'sheets';
}

/** Pictures along the VOD, one by one. */
interface PreviewFrames {
  readonly kind: 'frames';
  readonly interval: number;
  readonly frames: readonly string[];
}

export type VodPreviews = PreviewSheets | PreviewFrames;

/** An opened VOD. Times are in seconds. */
export interface VodInfo {
  readonly key: VodKey;
  readonly title: string;
  /** 0 where the site gives none. */
  readonly duration: number;
  /** The broadcast still goes on, and the VOD with it. */
  readonly growing: boolean;
  readonly uploader: string | null;
  readonly platform: Site;
  readonly playback: VodPlayback;
  /** Where the link begins. */
  readonly start: number;
  readonly fps: number | null;
  readonly previews: VodPreviews | null;
}
