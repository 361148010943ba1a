import { type MediaFormat, preferredAudio } from '../../../shared/links/look-ups/media-format.ts';

/** Where a VOD is fetched from when it is looked through: no larger than that needs. */
export type VodSource = { readonly height: number } & (
  | { readonly kind: 'hls'; readonly url: string }
  | { readonly kind: 'hls-pair'; readonly video: string; readonly audio: string }
  | {
      readonly kind: 'pieces';
      readonly video: string;
      readonly audio: string;
      readonly pieceSeconds: number;
      readonly pieces: number;
    }
);

const LEAST_HEIGHT = 360;

/** Null when the site has no form of the VOD that can be fetched piece by piece. */
export function highlightsSource(formats: readonly MediaFormat[]): VodSource | null {
  const hls = formats.filter(({ isHls }) => isHls);
  const whole = pictureFormat(hls.filter(({ video, audio }) => video && audio));
  if (whole) return { kind: 'hls', url: whole.url, height: whole.height };

  const video = pictureFormat(hls.filter((format) => format.video && !format.audio));
  const sounds = hls.filter((format) => format.audio && !format.video);
  // YouTube's plain sounds, the better one first.
  const audio = ['234', '233', ''].map((id) => preferredAudio(sounds.filter((sound) => sound.id.startsWith(id))));
  const sound = audio.find(Boolean);
  if (video && sound) return { kind: 'hls-pair', video: video.url, audio: sound.url, height: video.height };

  const inPieces = formats.filter(({ pieceSeconds }) => pieceSeconds !== null);
  const pictures = pictureFormat(inPieces.filter((format) => format.video && !format.audio));
  const piecedSound = preferredAudio(
    inPieces.filter((format) => format.audio && !format.video && format.id.startsWith('140')),
  );
  if (!pictures?.pieces || !pictures.pieceSeconds || pictures.pieceSeconds !== piecedSound?.pieceSeconds) return null;
  const { pieces, pieceSeconds, height } = pictures;
  return { kind: 'pieces', video: pictures.url, audio: piecedSound.url, pieceSeconds, pieces, height };
}

type Seen = MediaFormat & { readonly height: number };

const lowestFirst = (one: Seen, other: Seen) =>
  one.height - other.height || (one.fps ?? 0) - (other.fps ?? 0) || Number(other.h264) - Number(one.h264);

const seen = (formats: readonly MediaFormat[]) => formats.filter((format): format is Seen => format.height !== null);

function pictureFormat(formats: readonly MediaFormat[]): Seen | undefined {
  const sorted = seen(formats).toSorted(lowestFirst);
  return sorted.find(({ height }) => height >= LEAST_HEIGHT) ?? sorted.at(-1);
}

/** The lowest playlist with pictures: small ones are made from it. */
export const lowestHlsVideo = (formats: readonly MediaFormat[]): string | null =>
  seen(formats.filter(({ isHls, video }) => isHls && video)).toSorted(lowestFirst)[0]?.url ?? null;
