import './film-pictures.css';
import { memo, useEffect, useMemo } from 'react';
import type { VodPreviews } from '../../../../shared/vods/vod-info.ts';
import type { FilmSource } from '../pictures/film-source.ts';
import { PreviewImage } from '../pictures/preview-image.tsx';
import { useSize } from './use-size.ts';

const LEAST_WIDTH = 24;

interface FilmPicturesProps {
  /** The stretch that the strip shows, in seconds. */
  from: number;
  to: number;
  source: FilmSource;
  /** Width by height. */
  shape: number;
}

export const pictureShape = (previews: VodPreviews | null) =>
  previews?.kind === 'sheets' ? previews.width / previews.height : 16 / 9;

/** A row of pictures along a stretch of the VOD; each shows the time under its middle. */
export const FilmPictures = memo(function FilmPictures({ from, to, source, shape }: FilmPicturesProps) {
  const [measure, { width, height }] = useSize();
  const slot = Math.max(LEAST_WIDTH, height * shape);
  const tiles = useMemo(() => {
    const span = (slot / Math.max(1, width)) * Math.max(0, to - from);
    return filmSlots(from, to, width, slot).map((place) => ({ ...place, span }));
  }, [from, to, width, slot]);
  useEffect(() => source.want?.(tiles), [source, tiles]);
  const looks = tiles.map((tile) => ({ ...tile, ...source.look(tile) }));
  return (
    <div ref={measure} className="sv-film" data-waiting={looks.some(({ waiting }) => waiting) ? '' : undefined}>
      {looks.map(({ left, picture, waiting }) => (
        <span key={left} data-waiting={waiting ? '' : undefined} style={{ left, width: slot }}>
          {!waiting && <PreviewImage picture={picture} width={slot} />}
        </span>
      ))}
    </div>
  );
});

/** Places of pictures of one width, side by side; the last may stick out, and then shows the end. */
function filmSlots(from: number, to: number, width: number, slot: number): { left: number; time: number }[] {
  if (width <= 0 || slot <= 0) return [];
  return Array.from({ length: Math.ceil(width / slot) }, (_, place) => ({
    left: place * slot,
    time: from + Math.min(1, ((place + 0.5) * slot) / width) * Math.max(0, to - from),
  }));
}
