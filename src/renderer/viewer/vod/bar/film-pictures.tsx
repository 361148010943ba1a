import './film-pictures.css';
import { memo } from 'react';
import type { VodPreviews } from '../../../../shared/vods/vod-info.ts';
import { PreviewImage } from './preview-image.tsx';
import { previewAt } from './previews.ts';
import { useSize } from './use-size.ts';

const LEAST_WIDTH = 24;

interface FilmPicturesProps {
  /** The stretch that the strip shows, in seconds. */
  from: number;
  to: number;
  previews: VodPreviews;
}

/** A row of pictures along a stretch of the VOD; each shows the time under its middle. */
export const FilmPictures = memo(function FilmPictures({ from, to, previews }: FilmPicturesProps) {
  const [measure, { width, height }] = useSize();
  const shape = previews.kind === 'sheets' ? previews.width / previews.height : 16 / 9;
  const slot = Math.max(LEAST_WIDTH, height * shape);
  return (
    <div ref={measure} className="sv-film">
      {filmSlots(from, to, width, slot).map(({ left, time }) => (
        <span key={left} style={{ left, width: slot }}>
          <PreviewImage picture={previewAt(previews, time)} width={slot} />
        </span>
      ))}
    </div>
  );
});

/** Places of pictures of one width, side by side; the last may stick out, and then shows the end. */
export function filmSlots(from: number, to: number, width: number, slot: number): { left: number; time: number }[] {
  if (width <= 0 || slot <= 0) return [];
  return Array.from({ length: Math.ceil(width / slot) }, (_, place) => ({
    left: place * slot,
    time: from + Math.min(1, ((place + 0.5) * slot) / width) * Math.max(0, to - from),
  }));
}
