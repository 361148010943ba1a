import { SPOKEN_LANGUAGES, type SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { HighlightsJob } from './job.ts';

/** A site's tag of a language, "pt-BR" or "iw", as one that the speech models hear; null for any other. */
export function spokenLanguage(tag: string | null | undefined): SpokenLanguage | null {
  const code = tag?.toLowerCase().split(/[-_]/)[0];
  const known = code === 'iw' ? 'he' : code;
  return SPOKEN_LANGUAGES.find((language) => language === known) ?? null;
}

/** What is spoken in the job's VOD. */
export const languageOf = ({ language, result, covered, vod }: HighlightsJob): SpokenLanguage =>
  language ?? spokenLanguage(result?.language) ?? spokenLanguage(covered?.language) ?? vod.language ?? 'en';
