import { useMemo } from 'react';
import { languageName } from '../../shared/captions/caption-languages.ts';
import { SPOKEN_LANGUAGES } from '../../shared/project/spoken-languages.ts';
import { useT } from '../words/use-t.ts';

/** Every language that the speech models hear, by its name in the interface's language. */
export function useSpokenLanguages() {
  const t = useT();
  return useMemo(() => {
    const named = SPOKEN_LANGUAGES.map((code) => ({ value: code, label: languageName(code, t.language) }));
    const { compare } = new Intl.Collator(t.language);
    return named.sort((one, other) => compare(one.label, other.label));
  }, [t]);
}
