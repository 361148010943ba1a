import './language-menu.css';
import { LANGUAGE_MENU, LANGUAGE_NAMES } from '../../shared/words/language.ts';
import { updateSettings } from '../stores/settings-store.ts';
import { Dropdown } from '../widgets/dropdown.tsx';
import { Icon } from '../widgets/icon.tsx';
import { commonMessages } from '../words/common-messages.ts';
import { useT } from '../words/use-t.ts';

const OPTIONS = LANGUAGE_MENU.map((value) => ({ value, label: LANGUAGE_NAMES[value] }));

/** The interface's language, to be changed in a word that its speakers know. */
export function LanguageMenu({ className = '' }: { className?: string }) {
  const t = useT();
  return (
    <Dropdown
      className={`sv-language ${className}`}
      label={t(commonMessages.language)}
      options={OPTIONS}
      value={t.language}
      triggerIcon={<Icon name="ph-globe" />}
      onChange={(language) => void updateSettings({ language })}
    />
  );
}
