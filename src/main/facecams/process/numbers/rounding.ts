/** Single precision: the nearest value that a 32-bit float can hold. */
export const f32 = Math.fround;

/** The nearest whole number; a half goes to the even neighbour. */
export function roundHalfEven(value: number): number {
  const below = Math.floor(value);
  const rest = value - below;
  if (rest !== 0.5) return rest < 0.5 ? below : below + 1;
  return below % 2 === 0 ? below : below + 1;
}

/** Rounds what the number exactly is, not how it is written: 2.675 lies just below the half. */
export function roundHalfEvenTo(value: number, places: number): number {
  if (!Number.isFinite(value)) return value;
  const size = Math.abs(value);
  const factor = 10 ** places;
  const whole = Math.floor(size * factor);
  const rest = size * factor - whole;
  // Far from a half, the small error of the product decides nothing.
  if (whole < 2 ** 32 && Math.abs(rest - 0.5) > 1e-4) {
    return (Math.sign(value) * (rest > 0.5 ? whole + 1 : whole)) / factor;
  }
  // toFixed is exact, but sends an exact half up.
  const longer = size.toFixed(places + 1);
  const isHalf = longer.endsWith('5') && Number.isInteger(size * 2 ** (places + 1));
  const below = longer.slice(0, -1);
  const rounded = isHalf && /[02468]\.?$/.test(below) ? Number(below) : Number(size.toFixed(places));
  return value < 0 ? -rounded : rounded;
}

export function roundDecimalF32(value: number, places: number): number {
  const factor = 10 ** places;
  return f32(roundHalfEven(f32(value * factor)) / factor);
}
