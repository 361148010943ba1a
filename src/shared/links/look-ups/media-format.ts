import { z } from 'zod';

const Amount = z.number().gt(0).nullable().catch(null);
/** Two days in pieces of a second. Whatever claims more would fill the memory with addresses. */
const MOST_PIECES = 200_000;
const Text = z.string().nullable().catch(null);

/** One of the ways in which a site offers a video. */
export const FormatSchema = z
  .object({
    format_id: z.string(),
    url: z.url({ protocol: /^https?$/ }),
    protocol: z.string().catch('https'),
    width: Amount,
    height: Amount,
    fps: Amount,
    tbr: Amount,
    vcodec: Text,
    acodec: Text,
    target_duration: Amount,
    language_preference: z.number().nullable().catch(null),
    format_note: Text,
    'fragments.0.fragment_count': z.number().gt(0).max(MOST_PIECES).nullable().catch(null),
  })
  .transform((format) => ({
    id: format.format_id,
    url: format.url,
    isHls: format.protocol.startsWith('m3u8'),
    isFile: /^https?$/.test(format.protocol),
    width: format.width,
    height: format.height,
    fps: format.fps,
    /** kbit/s */
    rate: format.tbr,
    // A coding that isn't told is there all the same.
    video: format.vcodec !== 'none',
    audio: format.acodec !== 'none',
    /** As players are told them: "avc1.64002A,mp4a.40.2"; null when one isn't known. */
    codecs: codecsOf(format.vcodec, format.acodec),
    h264: format.vcodec?.startsWith('avc1') ?? false,
    /** For streams in numbered pieces: how long each is, in seconds, and how many there are. */
    pieceSeconds: format.target_duration,
    pieces: format['fragments.0.fragment_count'],
    languagePreference: format.language_preference,
    /** Its loud and quiet parts were brought together. */
    drc: /-drc$/i.test(format.format_id) || /\bdrc\b/i.test(format.format_note ?? ''),
  }));
export type MediaFormat = z.infer<typeof FormatSchema>;

function codecsOf(...codecs: (string | null)[]): string | null {
  const known = codecs.filter((codec) => codec !== 'none');
  return known.includes(null) ? null : known.join(',');
}

/** The sound in the video's own language, as it was made. */
export const preferredAudio = (formats: readonly MediaFormat[]): MediaFormat | undefined =>
  formats.toSorted(
    (one, other) =>
      (other.languagePreference ?? 0) - (one.languagePreference ?? 0) || Number(one.drc) - Number(other.drc),
  )[0];

/** Finished streams on YouTube come in pieces, by their numbers. */
export const pieceUrl = (base: string, piece: number) => `${base}${base.includes('?') ? '&' : '?'}sq=${piece}`;
