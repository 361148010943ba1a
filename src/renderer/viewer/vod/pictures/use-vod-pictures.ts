import { useCallback, useEffect, useMemo, useState } from 'react';
import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import type { VodPreviews } from '../../../../shared/vods/vod-info.ts';
import { useStore } from '../../../stores/store.ts';
import { filmLook, nearestPicture } from './film-points.ts';
import type { FilmSource } from './film-source.ts';
import { followedPictures } from './followed-pictures.ts';
import { followedStrips } from './followed-strips.ts';
import { type PreviewPicture, previewAt } from './previews.ts';
import { stripPictureAt } from './vod-strips.ts';

interface PicturesOfVod {
  readonly vodId: VodId;
  readonly searchKey: HighlightsKey;
  readonly duration: number;
  /** The site's, once they may load. */
  readonly previews: VodPreviews | null;
  /** The site has none at all. */
  readonly isBare: boolean;
}

/** Small pictures of a VOD, whoever has made them. */
export function useVodPictures({ vodId, searchKey, duration, previews, isBare }: PicturesOfVod) {
  const [own] = useState(() => followedPictures(vodId, searchKey));
  useEffect(() => own.follow(), [own]);
  const { pictures, missed, givenUp } = useStore(own.shown);
  const [ownStrips] = useState(() => followedStrips(vodId, searchKey));
  const strips = useStore(ownStrips.shown);
  const stripAt = useCallback(
    (time: number) => strips.map((strip) => stripPictureAt(strip, time)).find((picture) => picture !== null) ?? null,
    [strips],
  );

  const film = useMemo((): FilmSource | null => {
    if (previews) return { look: ({ time }) => ({ picture: previewAt(previews, time), waiting: false }) };
    if (!isBare || duration <= 0) return null;
    const gone = new Set([...missed, ...givenUp]);
    return {
      look: (tile) => {
        const picture = stripAt(tile.time);
        if (picture || !pictures) return { picture, waiting: false };
        return filmLook(tile, pictures, gone, duration);
      },
      want: (tiles) => own.want(tiles, duration),
    };
  }, [own, previews, isBare, duration, pictures, missed, givenUp, stripAt]);

  const along = useCallback(
    (time: number): PreviewPicture | null =>
      stripAt(time) ?? previewAt(previews, time) ?? nearestPicture(pictures ?? new Map(), time),
    [previews, pictures, stripAt],
  );
  const closeUp = useMemo(
    (): FilmSource => ({ look: ({ time }) => ({ picture: along(time), waiting: false }) }),
    [along],
  );

  return {
    /** The picture of a highlight's very moment. */
    card: (time: number): PreviewPicture | null => {
      const url = pictures?.get(time);
      return url ? { kind: 'frame', url } : previewAt(previews, time);
    },
    /** Any picture near a time. */
    along,
    /** The whole VOD as a strip, and a stretch of it. */
    film,
    closeUp,
    wantStrip: (from: number, to: number) => void ownStrips.want(from, to, duration),
  };
}
