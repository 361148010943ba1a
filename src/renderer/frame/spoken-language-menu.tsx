import type { SpokenLanguage } from '../../shared/project/spoken-languages.ts';
import { Dropdown } from '../widgets/dropdown.tsx';
import { Icon } from '../widgets/icon.tsx';
import { captionLanguageMessages } from '../words/caption-language-messages.ts';
import { useT } from '../words/use-t.ts';
import { useSpokenLanguages } from './use-spoken-languages.ts';

interface SpokenLanguageMenuProps {
  value: SpokenLanguage;
  disabled?: boolean;
  onChange: (language: SpokenLanguage) => void;
}

/** The language of a clip's captions. */
export function SpokenLanguageMenu({ value, disabled, onChange }: SpokenLanguageMenuProps) {
  const t = useT();
  const options = useSpokenLanguages();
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
