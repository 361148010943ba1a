export type Picture = HTMLVideoElement | HTMLImageElement;

/** The video or still that a piece shows, for what is drawn from its frames. */
export function pictureBeside(layer: Element | null): Picture | undefined {
  const area = layer?.closest('.sv-piece')?.querySelector('.sv-piece-area');
  return area?.querySelector('img') ?? area?.querySelector('video') ?? undefined;
}

/** A video has nothing to draw for a while after another file, and nothing at all of some files. */
const isDrawable = (picture: Picture) =>
  picture instanceof HTMLImageElement
    ? picture.complete && picture.naturalWidth > 0
    : picture.readyState >= 2 && picture.videoWidth > 0;

/** What a picture shows now. Some videos have lost it though they say that it is there; their next frame is drawn then. */
export function frameOf(picture: Picture): VideoFrame | undefined {
  try {
    // Browsers darken half-transparent images by what shines through them, and once more when such a frame is drawn.
    const alpha = picture instanceof HTMLImageElement ? 'discard' : 'keep';
    return isDrawable(picture) ? new VideoFrame(picture, { timestamp: 0, alpha }) : undefined;
  } catch {
    return undefined;
  }
}

/** Draws whenever there is another frame, and at once if there is one already. Answers how to stop. */
export function onEachFrame(picture: Picture, draw: () => void): () => void {
  if (isDrawable(picture)) draw();
  const listening = new AbortController();
  // A video may present a frame that it has searched for a moment before that can be drawn.
  for (const event of ['load', 'loadeddata', 'seeked'])
    picture.addEventListener(event, draw, { signal: listening.signal });
  if (picture instanceof HTMLImageElement) return () => listening.abort();
  // Also while nothing plays: every search brings a frame.
  let callback = picture.requestVideoFrameCallback(function next() {
    callback = picture.requestVideoFrameCallback(next);
    draw();
  });
  return () => {
    listening.abort();
    picture.cancelVideoFrameCallback(callback);
  };
}
