type Mode = 'HALF_EVEN' | 'HALF_UP';

/** A number's plain decimal digits, which read back as the same number. */
function shortest(value: number): string {
  const text = String(value);
  return text.includes('e') ? value.toFixed(20).replace(/\.?0+$/, '') : text;
}

/**
 * A number with at most so many fraction digits, as plain decimal text. It rounds the digits that people read: 12.35
 * is held as a little less, and still becomes 12.4.
 */
export function roundDecimal(value: number, places: number, mode: Mode): string {
  const [whole = '0', fraction = ''] = shortest(value).split('.');
  if (fraction.length <= places) return shortest(value);
  const kept = BigInt(whole + fraction.slice(0, places));
  const rest = fraction.slice(places);
  const half = `5${'0'.repeat(rest.length - 1)}`;
  const isUp = rest > half || (rest === half && (mode === 'HALF_UP' || kept % 2n === 1n));
  const digits = String(kept + (isUp ? 1n : 0n)).padStart(places + 1, '0');
  return places === 0 ? digits : `${digits.slice(0, -places)}.${digits.slice(-places)}`;
}
