/*
 * Draws the row for choosing the language, and makes it findable by search in other languages than
 * the current one.
 */
import { LANGUAGE_NAMES } from '../../../shared/words/language.ts';
import { LanguageMenu } from '../../frame/language-menu.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { Section } from '../rows/section.tsx';
import { SettingRow } from '../rows/setting-row.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { settingsMessages } from '../settings-messages.ts';

/** Whoever cannot read the language finds it by the word for it in their own. */
const EVERYBODYS_WORDS = [...Object.values(commonMessages.language), ...Object.values(LANGUAGE_NAMES)];

export function LanguageSection() {
  const t = useT();
  // Unlike the sections with switches, this one is given no `settings` or `update`: `LanguageMenu`
  // takes no props and deals with the choice itself. The section's id is 'general', not the name
  // of its row.
  return (
    <Section id="general" icon="i-monitor" title={t(settingsMessages.general)}>
      <SettingRow
        label={t(commonMessages.language)}
        detail={t(settingsMessages.languageDetail)}
        find={EVERYBODYS_WORDS}
        also={searchNames.language}
      >
        <LanguageMenu />
      </SettingRow>
    </Section>
  );
}
