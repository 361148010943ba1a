import { hasFrame } from '../playback/film.ts';

export type Picture = HTMLVideoElement | HTMLImageElement;

/** The video or still that a piece shows, for what is drawn from its frames. */
export function pictureBeside(layer: Element | null): Picture | undefined {
  const area = layer?.closest('.sv-piece')?.querySelector('.sv-piece-area');
  return area?.querySelector('img') ?? area?.querySelector('video') ?? undefined;
}

/** Draws whenever there is another frame, and at once if there is one already. Answers how to stop. */
export function onEachFrame(picture: Picture, draw: () => void): () => void {
  if (picture instanceof HTMLImageElement) {
    const listening = new AbortController();
    if (picture.complete && picture.naturalWidth > 0) draw();
    else picture.addEventListener('load', draw, { signal: listening.signal });
    return () => listening.abort();
  }
  if (hasFrame(picture)) draw();
  // Also while nothing plays: every search brings a frame.
  let callback = picture.requestVideoFrameCallback(function next() {
    callback = picture.requestVideoFrameCallback(next);
    draw();
  });
  return () => picture.cancelVideoFrameCallback(callback);
}
