import type { ThemeLook } from './theme-look.ts';

const BLACK = '#000000';
const WHITE = '#ffffff';
/** The least contrast of small words. */
const READABLE = 4.5;
/** The lightest of the dark planes that words in the accent lie on. */
const DARK_PLANE = '#222225';

export const channels = (colour: string): [number, number, number] => [
  Number.parseInt(colour.slice(1, 3), 16),
  Number.parseInt(colour.slice(3, 5), 16),
  Number.parseInt(colour.slice(5, 7), 16),
];

/** The colour `share` of the way from `a` to `b`. */
function mix(a: string, b: string, share: number): string {
  const [from, to] = [channels(a), channels(b)];
  const mixed = from.map((channel, i) => Math.round(channel + ((to[i] ?? 0) - channel) * share));
  return `#${mixed.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}

/** WCAG 2 relative luminance, 0 for black to 1 for white. */
function luminance(colour: string): number {
  const [r, g, b] = channels(colour).map((channel) => {
    const c = channel / 255;
    return c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4;
  }) as [number, number, number];
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

export function contrast(a: string, b: string): number {
  const [dark, light] = [luminance(a), luminance(b)].sort((x, y) => x - y) as [number, number];
  return (light + 0.05) / (dark + 0.05);
}

/** The colour, moved towards white until it stands out from the dark planes by the given contrast ratio. */
function readable(colour: string, ratio: number): string {
  for (let share = 0; share < 1; share += 0.04) {
    const lighter = mix(colour, WHITE, share);
    if (contrast(lighter, DARK_PLANE) >= ratio) return lighter;
  }
  return WHITE;
}

/** Words and icons on the accent: white on a dark one, else a near-black with as much of the accent as stays readable. */
function inkOn(accent: string): string {
  if (contrast(WHITE, accent) >= READABLE) return WHITE;
  const dark = mix(accent, BLACK, 0.92);
  return contrast(dark, accent) >= READABLE ? dark : BLACK;
}

const CYAN = '#38bdf8';
const CYAN_TOKENS = {
  '--brand-2': '#0ea5e9',
  '--brand-ink': '#04121a',
  '--brand-light': '#7dd3fc',
  '--brand-hi': '#5ccbfb',
  '--brand-lo': '#17a6ea',
  '--brand-pale': '#d4f1ff',
  '--brand-deep': '#0b7fbf',
  '--brand-knob': '#fff',
  '--playhead': '#19baff',
};

const shadesOf = (accent: string): typeof CYAN_TOKENS => ({
  '--brand-2': mix(accent, BLACK, 0.18),
  '--brand-ink': inkOn(accent),
  '--brand-light': readable(mix(accent, WHITE, 0.3), READABLE),
  '--brand-hi': mix(accent, WHITE, 0.2),
  '--brand-lo': mix(accent, BLACK, 0.1),
  '--brand-pale': mix(accent, WHITE, 0.78),
  '--brand-deep': mix(accent, BLACK, 0.32),
  '--brand-knob': luminance(accent) > 0.6 ? '#101010' : '#fff',
  '--playhead': readable(accent, 3),
});

/** The custom properties that draw an element in the look's accent. */
export function themeVariables({ accent }: ThemeLook) {
  const rgb = channels(accent).join(', ');
  return {
    '--brand': accent,
    '--brand-rgb': rgb,
    '--brand-soft': `rgba(${rgb}, 0.14)`,
    ...(accent === CYAN ? CYAN_TOKENS : shadesOf(accent)),
  };
}
