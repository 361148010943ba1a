import { useLayoutEffect, useRef } from 'react';
import { parkVideo } from '../../player/park-video.ts';
import { placeVideo } from '../../player/place-video.ts';
import type { LiveStream } from '../stream/live-stream.ts';

/** Where a stream's picture shows for as long as this is drawn. */
export function PictureSlot({ stream, fill }: { stream: LiveStream; fill: boolean }) {
  const slot = useRef<HTMLDivElement>(null);
  const { element } = stream.picture;
  useLayoutEffect(() => {
    const place = slot.current;
    if (!place) return;
    placeVideo(element, place);
    return () => {
      // Before the place itself goes: a picture outside the page would stop.
      if (element.parentNode === place) parkVideo(element);
    };
  }, [element]);
  useLayoutEffect(() => {
    element.classList.toggle('sv-fill', fill);
  }, [element, fill]);
  return <div ref={slot} className="sv-picture-slot" />;
}
