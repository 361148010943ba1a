import type { HighlightsKey } from '../links/vod-ids.ts';
import type { PreviewSheets } from '../vods/vod-info.ts';

/** A picture taken out of a VOD. */
export interface VodPicture {
  /** In seconds of the VOD. */
  readonly time: number;
  /** "data:image/jpeg;base64,…" */
  readonly url: string;
}

export interface PicturesChange {
  readonly key: HighlightsKey;
  readonly pictures: readonly VodPicture[];
  /** Times whose pictures won't come for now. */
  readonly missed?: readonly number[];
}

/** Small pictures of a stretch of a VOD, on one sheet. */
export interface VodStrip extends PreviewSheets {
  /** The second that the first cell shows. */
  readonly start: number;
  /** So many cells hold a picture. */
  readonly count: number;
}
