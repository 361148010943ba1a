import { type MediaFormat, preferredAudio } from './media-format.ts';

/** What a VOD is played and cut from. */
export type PlayedFormats =
  /** Streams of segments or of numbered pieces, the tallest first; the sound is null when it comes with the pictures. */
  | {
      readonly kind: 'hls';
      readonly video: readonly [MediaFormat, ...MediaFormat[]];
      readonly audio: MediaFormat | null;
    }
  /** Plain files. One that has both is there twice. */
  | { readonly kind: 'split'; readonly video: MediaFormat; readonly audio: MediaFormat };

type Takes = (format: MediaFormat) => boolean;

const isInPieces: Takes = ({ isHls, isFile, pieces, pieceSeconds }) =>
  !isHls && !isFile && pieces !== null && pieceSeconds !== null;
const isHls: Takes = (format) => format.isHls;
const isFile: Takes = (format) => format.isFile;

/** What the page can play and an MP4 file can take over as it is; null when there is nothing like that. */
export function choosePlayback(formats: readonly MediaFormat[]): PlayedFormats | null {
  // yt-dlp lists the best last.
  const best = formats.toReversed();
  const pictures = best.filter(({ video, h264 }) => video && h264);
  const whole = (comes: Takes) => onePerHeight(pictures.filter((format) => comes(format) && format.audio));
  const apart = (comes: Takes) => {
    const video = onePerHeight(pictures.filter((format) => comes(format) && !format.audio));
    const audio = soundFor(best.filter((format) => comes(format) && format.audio && !format.video));
    return video && audio && { video, audio };
  };
  const [hls, hlsApart, files] = [whole(isHls), apart(isHls), apart(isFile)];
  if (hls) return { kind: 'hls', video: hls, audio: null };
  if (hlsApart) return { kind: 'hls', ...hlsApart };
  if (files) return { kind: 'split', video: files.video[0], audio: files.audio };
  const pieces = apart(isInPieces);
  // Pieces of picture and sound are told apart by nothing but their numbers.
  if (pieces?.video.every(({ pieceSeconds }) => pieceSeconds === pieces.audio.pieceSeconds)) {
    return { kind: 'hls', ...pieces };
  }
  const [file] = whole(isFile) ?? [];
  return file ? { kind: 'split', video: file, audio: file } : null;
}

const soundFor = (formats: readonly MediaFormat[]) =>
  preferredAudio(formats.filter(({ codecs }) => codecs?.startsWith('mp4a'))) ?? preferredAudio(formats);

function onePerHeight(formats: readonly MediaFormat[]): [MediaFormat, ...MediaFormat[]] | null {
  const heights = new Map<number, MediaFormat>();
  for (const format of formats) if (!heights.has(format.height ?? 0)) heights.set(format.height ?? 0, format);
  const [tallest, ...others] = [...heights.entries()].sort(([one], [other]) => other - one).map(([, format]) => format);
  return tallest ? [tallest, ...others] : null;
}
