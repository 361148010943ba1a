/** Epoch ms of a date as sites write it: "2027-01-01T12:00:00Z", or Kick's "2027-01-01 12:00:00", which is UTC too. */
export function timeIn(date: string | null | undefined): number | null {
  if (!date) return null;
  const time = Date.parse(/^\d+-\d+-\d+ [\d:]+$/.test(date) ? `${date.replace(' ', 'T')}Z` : date);
  return Number.isNaN(time) ? null : time;
}
