import type { PreviewCheck } from '../../../../bridge/channels/render.ts';
import type { Media } from '../../../../shared/project/media.ts';
import { HD_LINES } from '../../../../shared/render/source-colours.ts';

const CHECK_MS = 15_000;

/** Chromium counts what it decodes; the standard has nothing like it. */
type CountingElement = HTMLMediaElement & { webkitAudioDecodedByteCount?: number };

/** A file's clock may begin later than at 0, and all that the preview shows of it would be late. Less is not noticed. */
const LATE_SECONDS = 0.1;

/**
 * Some MP3s tell nothing of their length. The browser guesses it, and finds its places by that: it would play other parts
 * of the song than the render has.
 */
const GUESSED_SECONDS = 0.5;

/** What browsers don't play as a render has it. */
function lookOf(element: HTMLMediaElement) {
  if (!(element instanceof HTMLVideoElement) || element.videoWidth === 0) return {};
  let frame: VideoFrame;
  try {
    frame = new VideoFrame(element);
  } catch {
    // Some videos have lost their picture, though they say that it is there.
    return {};
  }
  const { format, colorSpace } = frame;
  frame.close();
  return {
    /**
     * They lose their way in transparent videos, but for our copies. The red, green and blue that screen recorders may
     * store they show in other colours, and tell such a video in no way from others that keep the colour of each pixel.
     */
    isMisread: format === 'I420A' || format === 'I444',
    /** Only Chromium takes large VP9 and AV1 videos for older colours when they don't say what theirs are. */
    guessesColours: element.videoHeight >= HD_LINES && colorSpace.matrix === null,
  };
}

const hasPicture = (element: HTMLMediaElement) => !(element instanceof HTMLVideoElement) || element.videoWidth > 0;

export interface PlayedMedia extends Pick<Media, 'path' | 'duration'> {
  readonly kind: 'video' | 'audio';
  readonly isCopy?: boolean;
}

/** Tries whether a file plays, out of sight; null when that could not be told in time. */
export function checkPlayback(
  src: string,
  { kind, path, duration, isCopy }: PlayedMedia,
): Promise<PreviewCheck | null> {
  const element: CountingElement = document.createElement(kind);
  return new Promise<PreviewCheck | null>((resolve) => {
    setTimeout(resolve, CHECK_MS, null);
    element.onerror = () => resolve({ opened: false, picture: false, sound: false });
    element.onloadedmetadata = () => {
      if (!hasPicture(element)) resolve({ opened: true, picture: false, sound: true });
    };
    element.oncanplaythrough = () => {
      const { isMisread, guessesColours } = lookOf(element);
      const isGuessed = /\.mp3$/i.test(path) && Math.abs(element.duration - duration) > GUESSED_SECONDS;
      resolve({
        // What plays at other times or in other colours than the render has them counts as not opened.
        opened: element.currentTime < LATE_SECONDS && !guessesColours,
        picture: hasPicture(element) && (isCopy === true || !isMisread),
        sound: (element.webkitAudioDecodedByteCount ?? 0) > 0 && !isGuessed,
      });
    };
    element.muted = true;
    element.preload = 'auto';
    element.src = src;
  }).finally(() => {
    element.onerror = element.onloadedmetadata = element.oncanplaythrough = null;
    // The file and its decoder are free at once.
    element.removeAttribute('src');
    element.load();
  });
}

export function needsPreviewCopy({ opened, picture, sound }: PreviewCheck, { kind, hasAudio }: Media): boolean {
  if (kind === 'image') return false;
  return !opened || (kind === 'video' && !picture) || (hasAudio && !sound);
}
