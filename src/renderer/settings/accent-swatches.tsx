import './accent-swatches.css';
import type { BuiltInTheme } from '../../shared/settings/choices.ts';
import { THEME_ACCENTS } from '../../shared/settings/choices.ts';
import { ACCENTS } from '../themes/theme-look.ts';
import { ColorPicker } from '../widgets/color-picker.tsx';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { themeMessages } from './theme-messages.ts';

export const ACCENT_NAMES = {
  white: themeMessages.colourWhite,
  cyan: themeMessages.colourCyan,
  blue: themeMessages.colourBlue,
  indigo: themeMessages.colourIndigo,
  violet: themeMessages.colourViolet,
  pink: themeMessages.colourPink,
  red: themeMessages.colourRed,
  orange: themeMessages.colourOrange,
  amber: themeMessages.colourAmber,
  yellow: themeMessages.colourYellow,
  green: themeMessages.colourGreen,
  teal: themeMessages.colourTeal,
} satisfies Record<keyof typeof ACCENTS, unknown>;

interface SwatchProps {
  name: string;
  colour: string;
  own?: boolean;
  checked: boolean;
  onPick: () => void;
}

const Swatch = ({ name, colour, own = false, checked, onPick }: SwatchProps) => (
  // biome-ignore lint/a11y/useSemanticElements: each swatch is a stop of the Tab key, which native radio buttons are not
  <button
    type="button"
    role="radio"
    aria-checked={checked}
    aria-label={name}
    title={name}
    className={own ? 'sv-swatch sv-own' : 'sv-swatch'}
    style={{ background: colour }}
    onClick={onPick}
  />
);

interface AccentSwatchesProps {
  theme: BuiltInTheme;
  /** null: the theme's own. */
  accent: string | null;
  /** A passing colour, while one is dragged, is to be shown and not kept. */
  onChange: (accent: string | null, settled: boolean) => void;
}

/** The theme's own accent, the named ones, and any other through the colour picker. */
export function AccentSwatches({ theme, accent, onChange }: AccentSwatchesProps) {
  const t = useT();
  const own = THEME_ACCENTS[theme];
  const names = Object.keys(ACCENTS) as (keyof typeof ACCENTS)[];
  const custom = accent !== null && !names.some((name) => ACCENTS[name] === accent);
  return (
    <div className="sv-accents">
      <div role="radiogroup" aria-label={t(themeMessages.accent)}>
        <Swatch
          own
          name={t(themeMessages.accentOwn)}
          colour={own}
          checked={accent === null}
          onPick={() => onChange(null, true)}
        />
        {names.map((name) => (
          <Swatch
            key={name}
            name={t(ACCENT_NAMES[name])}
            colour={ACCENTS[name]}
            checked={accent === ACCENTS[name]}
            onPick={() => onChange(ACCENTS[name], true)}
          />
        ))}
      </div>
      <ColorPicker
        label={t(themeMessages.accentCustom)}
        value={accent ?? own}
        onChange={onChange}
        swatch={{
          className: custom ? 'sv-swatch sv-rainbow on' : 'sv-swatch sv-rainbow',
          content: custom ? <span style={{ background: accent }} /> : <Icon name="i-plus" />,
        }}
      />
    </div>
  );
}
