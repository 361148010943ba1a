import { z } from 'zod';

/** The captions that YouTube has for a video, by their language codes. */
const TracksSchema = z.record(z.string(), z.object({ url: z.string() }).nullable().catch(null)).catch({});

type CaptionTracks = z.infer<typeof TracksSchema>;
export const readTracks = (value: unknown): CaptionTracks => TracksSchema.parse(value);

const isEnglish = (code: string | null | undefined) => /^en([-_]|$)/i.test(code ?? '');

/** The address of what YouTube heard in an English video, word by word. */
export function autoCaptionTrack(language: string | null, tracks: CaptionTracks): string | null {
  const keys = Object.keys(tracks).filter((key) => /^en(-\w+)?-orig$/i.test(key));
  return firstTrack(language, tracks, firstOf(keys, ['en-orig']), (query) => query.get('kind') === 'asr');
}

/** The address of an English video's subtitles, which somebody wrote. */
export function manualCaptionTrack(language: string | null, tracks: CaptionTracks): string | null {
  const keys = Object.keys(tracks).filter((key) => /^en(-\w+)?$/i.test(key) && !/-orig$/i.test(key));
  return firstTrack(language, tracks, firstOf(keys, [language ?? '', 'en']), (query) => !query.has('kind'));
}

/** The wanted keys before the others, which keep their order. */
function firstOf(keys: readonly string[], wanted: readonly string[]): string[] {
  const place = (key: string) => {
    const found = wanted.findIndex((code) => code.toLowerCase() === key.toLowerCase());
    return found < 0 ? wanted.length : found;
  };
  return keys.toSorted((one, other) => place(one) - place(other));
}

function firstTrack(
  language: string | null,
  tracks: CaptionTracks,
  keys: readonly string[],
  fits: (query: URLSearchParams) => boolean,
): string | null {
  if (!isEnglish(language)) return null;
  for (const key of keys) {
    const address = tracks[key]?.url ?? '';
    if (!URL.canParse(address)) continue;
    const url = new URL(address);
    const query = url.searchParams;
    if (query.has('tlang') || !isEnglish(query.get('lang')) || !fits(query)) continue;
    query.set('fmt', 'json3');
    return url.href;
  }
  return null;
}
