import { BUILT_IN_THEMES, type BuiltInTheme } from '../../shared/settings/choices.ts';
import { appearanceAttributes, appearanceStyle } from '../themes/appearance-attributes.ts';
import { resolveTheme } from '../themes/theme-look.ts';
import { useT } from '../words/use-t.ts';
import { LookPicker } from './look-picker.tsx';
import { themeMessages } from './theme-messages.ts';
import { ThemePreview } from './theme-preview.tsx';

export const THEME_NAMES = {
  studio: themeMessages.themeVelvet,
  glint: themeMessages.themePrism,
  mono: themeMessages.themeOnyx,
  flat: themeMessages.themeSlate,
};

interface ThemeCardsProps {
  picked: BuiltInTheme;
  /** null draws each card in its own theme's accent. */
  accent: string | null;
  onPick: (theme: BuiltInTheme) => void;
}

export function ThemeCards({ picked, accent, onPick }: ThemeCardsProps) {
  const t = useT();
  return (
    <LookPicker
      label={t(themeMessages.themes)}
      ids={BUILT_IN_THEMES}
      picked={picked}
      onPick={onPick}
      card={(theme) => {
        const look = resolveTheme(theme, accent);
        return {
          name: t(THEME_NAMES[theme]),
          attributes: appearanceAttributes(look),
          style: appearanceStyle(look),
          preview: <ThemePreview />,
        };
      }}
    />
  );
}
