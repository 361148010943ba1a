import { useMemo } from 'react';
import { languageName } from '../../shared/captions/caption-languages.ts';
import { SPOKEN_LANGUAGES, type SpokenLanguage } from '../../shared/project/spoken-languages.ts';
import { Dropdown } from '../widgets/dropdown.tsx';
import { Icon } from '../widgets/icon.tsx';
import { captionLanguageMessages } from '../words/caption-language-messages.ts';
import { useT } from '../words/use-t.ts';

interface SpokenLanguageMenuProps {
  value: SpokenLanguage;
  disabled?: boolean;
  onChange: (language: SpokenLanguage) => void;
}

/** Every language that the speech models hear, by its name in the interface's language. */
export function SpokenLanguageMenu({ value, disabled, onChange }: SpokenLanguageMenuProps) {
  const t = useT();
  const options = useMemo(() => {
    const named = SPOKEN_LANGUAGES.map((code) => ({ value: code, label: languageName(code, t.language) }));
    const { compare } = new Intl.Collator(t.language);
    return named.sort((one, other) => compare(one.label, other.label));
  }, [t]);
  return (
    <Dropdown
      label={t(captionLanguageMessages.captionsLanguage)}
      search={t(captionLanguageMessages.searchLanguages)}
      options={options}
      value={value}
      triggerIcon={<Icon name="ph-globe" />}
      disabled={disabled}
      onChange={(language) => language !== value && onChange(language)}
    />
  );
}
