/** A line with what was measured, and what it may be. */
export const print = (what: string, value: number, unit: string, limit: string) =>
  console.log(`${what.padEnd(60)} ${value.toFixed(unit === 's' ? 2 : 0).padStart(7)} ${unit.padEnd(3)} (${limit})`);
