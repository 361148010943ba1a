/** A stretch of a VOD, in seconds. */
export interface VodPart {
  readonly start: number;
  readonly end: number;
}

export interface VodChapter extends VodPart {
  readonly title: string;
  readonly picture: string | null;
  /** What the chapter is about, the same in each chapter about it. */
  readonly key: string | null;
}

/** How often a part was replayed, from 0 to 1. */
export interface HeatPart extends VodPart {
  readonly value: number;
}

/** A clip that a viewer made of the VOD on its site. */
export interface ViewerClip {
  readonly start: number;
  readonly seconds: number;
  readonly title: string;
  readonly views: number;
  /** Who made it. */
  readonly by: string;
  readonly id?: string;
  readonly game?: string;
}

/** What the seek bar shows of a VOD beside its pictures. */
export interface VodDetails {
  readonly chapters: readonly VodChapter[];
  /** Whose sound the site took away. */
  readonly muted: readonly VodPart[];
  /** The most viewed first; null when nobody could say. */
  readonly clips: readonly ViewerClip[] | null;
  readonly heat: readonly HeatPart[];
}

export const EMPTY_VOD_DETAILS: VodDetails = { chapters: [], muted: [], clips: null, heat: [] };
