import type { SiteRefusal } from '../resolved-link.ts';

/** In yt-dlp's own words; the first that fits counts. */
const WORDS: readonly (readonly [SiteRefusal, RegExp])[] = [
  ['private', /private video/i],
  ['age-restricted', /confirm your age|inappropriate for some/i],
  ['members-only', /members-only|channel's members|subscriber-only|requires payment/i],
  ['region', /in your country|from your location/i],
  ['busy', /HTTP Error 429|Too Many Requests|not a bot|captcha/i],
  ['gone', /does not exist|been removed|no longer available|HTTP Error 404|HTTP Error 410/i],
  ['not-started', /premieres? (in|will begin)|event will begin/i],
  ['no-video', /Unsupported URL|No video formats/i],
  ['restricted', /unavailable|not available|HTTP Error 403|\bDRM\b|registered users/i],
];

/** What yt-dlp ended with, without the site and the id before it: "Video unavailable". */
export function ytDlpError(stderr: string): string | null {
  const line = stderr
    .split(/\r?\n/)
    .findLast((each) => each.startsWith('ERROR:'))
    ?.slice('ERROR:'.length)
    .trim();
  return line?.replace(/^\[[^\]]+\]\s*(?:[^\s:]+:\s+)?/, '') ?? null;
}

/** Why the site doesn't let anybody at a link; null for everything that isn't the site's own word. */
export const siteRefusal = (error: string): SiteRefusal | null =>
  WORDS.find(([, words]) => words.test(error))?.[0] ?? null;
