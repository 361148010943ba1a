import './themes-section.css';
import { useEffect, useState } from 'react';
import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import { applyAppearance } from '../../themes/appearance.ts';
import { resolveTheme } from '../../themes/theme-look.ts';
import { useT } from '../../words/use-t.ts';
import { ACCENT_NAMES, AccentSwatches } from '../accent-swatches.tsx';
import { Field } from '../rows/field.tsx';
import { Section } from '../rows/section.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { THEME_NAMES, ThemeCards } from '../theme-cards.tsx';
import { themeMessages } from '../theme-messages.ts';

interface ThemesSectionProps {
  settings: Pick<AppSettings, 'theme' | 'accent'>;
  update: (patch: SettingsPatch) => void;
}

export function ThemesSection({ settings: { theme, accent }, update }: ThemesSectionProps) {
  const t = useT();
  /** A colour under the pointer: everything shows it, and nothing keeps it. */
  const [passing, setPassing] = useState<string | null>(null);
  useEffect(() => {
    if (passing) applyAppearance(resolveTheme(theme, passing));
  }, [theme, passing]);

  const shown = passing ?? accent;
  const pick = (colour: string | null, settled: boolean) => {
    setPassing(settled ? null : colour);
    if (settled) update({ accent: colour });
  };
  const own = [themeMessages.accent, themeMessages.accentDetail, themeMessages.accentOwn, themeMessages.accentCustom];
  return (
    <Section id="themes" icon="ph-palette" title={t(themeMessages.themes)} also={searchNames.themes}>
      <Field find={[...own, ...Object.values(ACCENT_NAMES)].map((message) => t(message))} also={searchNames.accent}>
        <div className="sv-accent-words">
          <b>{t(themeMessages.accent)}</b>
          <span className="sv-note">{t(themeMessages.accentDetail)}</span>
        </div>
        <AccentSwatches theme={theme} accent={shown} onChange={pick} />
      </Field>
      <Field find={[themeMessages.themes, ...Object.values(THEME_NAMES)].map((message) => t(message))}>
        <ThemeCards picked={theme} accent={shown} onPick={(picked) => update({ theme: picked })} />
      </Field>
    </Section>
  );
}
