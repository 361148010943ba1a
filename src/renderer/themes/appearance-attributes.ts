import type { CSSProperties } from 'react';
import { themeVariables } from './accent-shades.ts';
import type { ThemeLook } from './theme-look.ts';

/** The attributes that draw an element, and all in it, in a look; they go with `appearanceStyle`. */
export const appearanceAttributes = (look: ThemeLook) => ({
  'data-palette': look.palette,
  'data-buttons': look.buttonStyle,
  'data-glint': look.glint,
  'data-button-motion': look.hoverAnimation ? 'on' : 'off',
  'data-rows': look.rowStyle,
  'data-choices': look.choiceStyle,
  'data-switches': look.switchStyle,
  'data-sliders': look.sliderStyle,
  'data-dropdowns': look.dropdownStyle,
});

export const appearanceStyle = (look: ThemeLook): CSSProperties => themeVariables(look) as CSSProperties;
