import type { PreviewPicture } from './previews.ts';

/** A place on the film, and how much of the VOD it stands for. */
export interface FilmTile {
  readonly time: number;
  readonly span: number;
}

export interface FilmLook {
  readonly picture: PreviewPicture | null;
  /** It is being made. */
  readonly waiting: boolean;
}

export interface FilmSource {
  readonly look: (tile: FilmTile) => FilmLook;
  /** Hears which tiles are on the screen. */
  readonly want?: (tiles: readonly FilmTile[]) => void;
}
