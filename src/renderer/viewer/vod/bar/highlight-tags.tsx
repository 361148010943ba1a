import './highlight-tags.css';
import { type CSSProperties, useMemo } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { PreviewPicture } from '../pictures/previews.ts';
import { tagPlaces } from './tag-places.ts';
import type { NewTags } from './use-new-tags.ts';
import { useSize } from './use-size.ts';

/** The highlights as the bar shows them. */
export interface BarHighlights {
  readonly list: readonly Highlight[];
  readonly rough: boolean;
  readonly lit: Highlight | null;
  /** Empty while it is being written, null where there is none; without the function the list has no captions. */
  readonly captionOf: ((highlight: Highlight) => string | null) | null;
  readonly isTaken: (highlight: Highlight) => boolean;
  readonly pictureOf: (highlight: Highlight) => PreviewPicture | null;
  readonly onOpen: (highlight: Highlight) => void;
  readonly onLight: (highlight: Highlight | null) => void;
}

interface HighlightTagsProps {
  highlights: BarHighlights;
  duration: number;
  fresh: NewTags;
  onPoint: (highlight: Highlight | null) => void;
}

/** Thin tags along the top of the bar. The list beside it does the same for the keyboard. */
export function HighlightTags({ highlights, duration, fresh, onPoint }: HighlightTagsProps) {
  const { list, rough, lit, captionOf, isTaken, onOpen, onLight } = highlights;
  const point = (highlight: Highlight | null) => {
    onPoint(highlight);
    onLight(highlight);
  };
  const [measure, { width }] = useSize();
  const places = useMemo(() => {
    const pixels = width / Math.max(1, duration);
    return width > 0
      ? tagPlaces(
          list.map(({ start, end }) => ({ start: start * pixels, end: end * pixels })),
          width,
        )
      : [];
  }, [list, duration, width]);
  return (
    <div ref={measure} className="sv-hl-tags" aria-hidden="true">
      {list.map((highlight, place) => {
        const delay = fresh.get(highlight.time);
        return (
          places[place] && (
            <button
              key={highlight.time}
              type="button"
              tabIndex={-1}
              data-level={rough ? 'likely' : highlight.level}
              data-lit={highlight === lit ? '' : undefined}
              data-bare={captionOf && !captionOf(highlight) ? '' : undefined}
              data-taken={isTaken(highlight) ? '' : undefined}
              data-fresh={delay === undefined ? undefined : ''}
              style={{ ...places[place], '--delay': `${delay ?? 0}ms` } as CSSProperties}
              // Neither a seek nor the focus comes of it.
              onPointerDown={(event) => {
                event.preventDefault();
                event.stopPropagation();
              }}
              onPointerEnter={() => point(highlight)}
              onPointerLeave={() => point(null)}
              onClick={() => onOpen(highlight)}
            >
              <i />
            </button>
          )
        );
      })}
    </div>
  );
}
