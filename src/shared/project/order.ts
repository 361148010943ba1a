interface Started {
  start: number;
}

// One collation for both processes, so that they order items alike whatever their languages are.
const ids = new Intl.Collator('en');

export function byStart(one: Started, other: Started): number {
  return one.start - other.start;
}

export function byStartThenId(one: Started & { id: string }, other: Started & { id: string }): number {
  return one.start - other.start || ids.compare(one.id, other.id);
}
