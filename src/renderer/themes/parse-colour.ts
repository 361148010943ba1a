/**
 * Turns a colour typed in one of several notations into "#" and six lower-case hexadecimal digits,
 * or undefined if none fits. The text is trimmed and lower-cased once, then tried as hexadecimal,
 * as rgb() or hsl(), and as three bare whole numbers; the first reader to succeed wins. Numbers
 * out of range are clamped and hues wrapped, whereas malformed ones reject the text. Opacity is
 * dropped in every notation.
 */
type Channels = [number, number, number];

const clamp = (value: number, max: number) => Math.min(max, Math.max(0, value));
const toHex = (channels: Channels) =>
  `#${channels.map((channel) => Math.round(channel).toString(16).padStart(2, '0')).join('')}`;

/**
 * `Number` alone would also take "1e2", "+5" and the empty string, which it reads as 0.
 */
const NUMBER = /^-?(?:\d+(?:\.\d+)?|\.\d+)$/;
const number = (text: string) => (NUMBER.test(text) ? Number(text) : undefined);

function parseHex(text: string): string | undefined {
  const digits = /^#?([0-9a-f]{3,8})$/.exec(text)?.[1];
  if (!digits || digits.length === 5 || digits.length === 7) return undefined;
  // Three or four digits are short forms, each digit doubled: "abcd" becomes "aabbccdd", and the
  // cut to six then drops the opacity.
  const full = digits.length < 6 ? digits.replace(/./g, '$&$&') : digits;
  return `#${full.slice(0, 6)}`;
}

function rgbChannel(piece: string): number | undefined {
  if (!piece.endsWith('%')) {
    const value = number(piece);
    return value === undefined ? undefined : clamp(value, 255);
  }
  const share = number(piece.slice(0, -1));
  // 10% is 25.5, which stays a fraction here and becomes 26, "1a", when `toHex` rounds it.
  return share === undefined ? undefined : clamp((share / 100) * 255, 255);
}

const DEGREES = { '': 1, deg: 1, turn: 360, rad: 180 / Math.PI };

/** A hue in degrees, from 0 to under 360. */
function angle(piece: string): number | undefined {
  const [, amount = '', unit = ''] = /^(.*?)(deg|turn|rad)?$/.exec(piece) ?? [];
  const value = number(amount);
  if (value === undefined) return undefined;
  const degrees = value * DEGREES[unit as keyof typeof DEGREES];
  // The remainder keeps the sign of a negative hue, so a full turn is added before the second one:
  // -120 gives 240.
  return ((degrees % 360) + 360) % 360;
}

function share(piece: string): number | undefined {
  const value = number(piece.replace(/%$/, ''));
  return value === undefined ? undefined : clamp(value, 100) / 100;
}

/**
 * For hue 120, full saturation and lightness 0.5, `reach` is 0.5 and `k` is 4, 0 and 8 for red,
 * green and blue, which gives 0, 255 and 0.
 */
function hslToRgb(hue: number, saturation: number, lightness: number): Channels {
  const reach = saturation * Math.min(lightness, 1 - lightness);
  const channel = (n: number) => {
    const k = (n + hue / 30) % 12;
    return 255 * (lightness - reach * Math.max(-1, Math.min(k - 3, 9 - k, 1)));
  };
  return [channel(0), channel(8), channel(4)];
}

function parseFunction(text: string): string | undefined {
  const [, name, inside = ''] = /^(rgb|hsl)a?\((.*)\)$/s.exec(text) ?? [];
  if (!name) return undefined;
  const pieces = (inside.split('/')[0] ?? '').split(/[\s,]+/).filter(Boolean);
  // A fourth piece is an opacity written after a comma; it is ignored without being checked.
  if (pieces.length < 3 || pieces.length > 4) return undefined;
  const [first = '', second = '', third = ''] = pieces;
  const [a, b, c] =
    name === 'rgb'
      ? [rgbChannel(first), rgbChannel(second), rgbChannel(third)]
      : [angle(first), share(second), share(third)];
  if (a === undefined || b === undefined || c === undefined) return undefined;
  return toHex(name === 'rgb' ? [a, b, c] : hslToRgb(a, b, c));
}

function parseBare(text: string): string | undefined {
  const pieces = text.split(/[\s,]+/);
  if (pieces.length !== 3 || !pieces.every((piece) => /^\d{1,3}$/.test(piece))) return undefined;
  return toHex(pieces.map((piece) => clamp(Number(piece), 255)) as Channels);
}

/** The colour that a typed or pasted text names, as "#" and six lower-case hexadecimal digits. */
export function parseColour(text: string): string | undefined {
  const clean = text.trim().toLowerCase().replace(/;$/, '');
  return parseHex(clean) ?? parseFunction(clean) ?? parseBare(clean);
}
