/*
 * Defines what makes up a look and holds the look of each built-in theme. The lists of allowed
 * values exist as constants so that the fields of `ThemeLook` take their types from them.
 * `resolveTheme` starts from a built-in look and swaps in the user's accent; with null it hands
 * out the shared built-in object itself, so callers must not change what they get.
 */
import { type BuiltInTheme, THEME_ACCENTS } from '../../shared/settings/choices.ts';

/**
 * `as const` keeps the literal words; without it the type of `palette` would widen to any string.
 */
const PALETTES = ['strovia', 'studio', 'mono-pills', 'flat'] as const;
const BUTTON_STYLES = ['glint', 'classic'] as const;
const GLINT_LIGHTS = ['rim-soft'] as const;
const ROW_STYLES = ['joined', 'cards'] as const;
const CHOICE_STYLES = ['flat', 'rim'] as const;
const SWITCH_STYLES = ['flat', 'glint-square'] as const;
const SLIDER_STYLES = ['flat'] as const;
const DROPDOWN_STYLES = ['flat', 'glint'] as const;

/** One theme's look: a palette, an accent, and how each kind of control is drawn. */
export interface ThemeLook {
  /**
   * Also remembered between starts and used to find the theme again, so no two built-in themes may
   * share a palette.
   */
  palette: (typeof PALETTES)[number];
  /** "#" and six lower-case hexadecimal digits. */
  accent: string;
  buttonStyle: (typeof BUTTON_STYLES)[number];
  glint: (typeof GLINT_LIGHTS)[number];
  /**
   * Reaches the page as the words "on" and "off" in an attribute.
   */
  hoverAnimation: boolean;
  rowStyle: (typeof ROW_STYLES)[number];
  choiceStyle: (typeof CHOICE_STYLES)[number];
  switchStyle: (typeof SWITCH_STYLES)[number];
  sliderStyle: (typeof SLIDER_STYLES)[number];
  dropdownStyle: (typeof DROPDOWN_STYLES)[number];
}

/** In the order of their swatches. */
export const ACCENTS = {
  white: '#fafafa',
  cyan: '#38bdf8',
  blue: '#4c8dff',
  indigo: '#7c83ff',
  violet: '#a67cff',
  pink: '#f472b6',
  red: '#f8585c',
  orange: '#fb8b3c',
  amber: '#f5b13d',
  yellow: '#f2da4b',
  green: '#4ade80',
  teal: '#2dd4bf',
} as const;

/**
 * The base that `mono` and `flat` are spread from: a change here reaches them too, except in the
 * fields they override.
 */
const GLINT: ThemeLook = {
  palette: 'strovia',
  accent: THEME_ACCENTS.glint,
  buttonStyle: 'glint',
  glint: 'rim-soft',
  hoverAnimation: true,
  rowStyle: 'joined',
  choiceStyle: 'rim',
  switchStyle: 'glint-square',
  sliderStyle: 'flat',
  dropdownStyle: 'glint',
};

/**
 * The `Record` type makes a theme without a look a compile error.
 */
export const BUILT_IN: Record<BuiltInTheme, ThemeLook> = {
  studio: {
    palette: 'studio',
    accent: THEME_ACCENTS.studio,
    buttonStyle: 'classic',
    glint: 'rim-soft',
    hoverAnimation: false,
    rowStyle: 'cards',
    choiceStyle: 'flat',
    switchStyle: 'flat',
    sliderStyle: 'flat',
    dropdownStyle: 'flat',
  },
  glint: GLINT,
  mono: { ...GLINT, palette: 'mono-pills', accent: THEME_ACCENTS.mono, hoverAnimation: false },
  flat: { ...GLINT, palette: 'flat', accent: THEME_ACCENTS.flat, hoverAnimation: false },
};

/** A theme's look, in the given accent or, without one, in its own. */
export const resolveTheme = (theme: BuiltInTheme, accent: string | null): ThemeLook =>
  accent === null ? BUILT_IN[theme] : { ...BUILT_IN[theme], accent };
