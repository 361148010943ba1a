import { isRecord } from '../../../shared/repair.ts';

/** One text for equal values: without blanks, with the keys in the order of their UTF-16 code units. */
function canonicalJson(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(canonicalJson).join(',')}]`;
  if (!isRecord(value)) return JSON.stringify(value) ?? 'null';
  const present = Object.keys(value).filter((key) => value[key] !== undefined);
  return `{${present
    .sort()
    .map((key) => `${JSON.stringify(key)}:${canonicalJson(value[key])}`)
    .join(',')}}`;
}

/** Every computer remembers these from one run to the next: another way of counting would make all items look changed. */
export function recordHash(value: unknown): string {
  const text = canonicalJson(value);
  let one = 0x811c9dc5;
  let other = 0x01000193;
  for (let at = 0; at < text.length; at += 1) {
    const unit = text.charCodeAt(at);
    one = Math.imul(one ^ unit, 0x01000193);
    other = Math.imul(other ^ unit, 0x5bd1e995);
  }
  const hex = (number: number) => (number >>> 0).toString(16).padStart(8, '0');
  return `${hex(one)}${hex(other)}:${text.length}`;
}
