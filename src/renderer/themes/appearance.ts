import type { AppSettings } from '../../shared/settings/app-settings.ts';
import { BUILT_IN_THEMES } from '../../shared/settings/choices.ts';
import { themeVariables } from './accent-shades.ts';
import { appearanceAttributes } from './appearance-attributes.ts';
import { parseColour } from './parse-colour.ts';
import { BUILT_IN, resolveTheme, type ThemeLook } from './theme-look.ts';
import { paintFrame } from './window-frame.ts';

const REMEMBERED = 'strovia.appearance';

function draw(look: ThemeLook) {
  const root = document.documentElement;
  for (const [name, value] of Object.entries(appearanceAttributes(look))) root.setAttribute(name, value);
  for (const [name, value] of Object.entries(themeVariables(look))) root.style.setProperty(name, value);
  paintFrame();
}

/** Draws the whole interface in a look, now and from the first moment of the next start. */
export function applyAppearance(look: ThemeLook) {
  draw(look);
  try {
    localStorage.setItem(REMEMBERED, JSON.stringify({ palette: look.palette, accent: look.accent }));
  } catch {
    // The next start then begins in the default look until the settings arrive.
  }
}

/** The first step of the page's start, so that nothing is drawn in another look than the user's. */
export function applyRememberedAppearance() {
  try {
    const { palette, accent } = JSON.parse(localStorage.getItem(REMEMBERED) ?? '{}');
    const theme = BUILT_IN_THEMES.find((id) => BUILT_IN[id].palette === palette);
    if (theme && typeof accent === 'string' && parseColour(accent) === accent) draw(resolveTheme(theme, accent));
  } catch {
    // Unreadable: as if nothing were remembered.
  }
}

export const appearanceOf = ({ theme, accent }: Pick<AppSettings, 'theme' | 'accent'>) => resolveTheme(theme, accent);

/** The accent that the page is drawn in now. */
export const accentColour = () => getComputedStyle(document.documentElement).getPropertyValue('--brand').trim();
