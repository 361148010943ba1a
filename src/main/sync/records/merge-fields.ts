import { recordHash } from './record-hash.ts';

type Fields = Readonly<Record<string, unknown>>;

/**
 * An item as it was changed there, with what was changed here. Nobody has kept the item that both started from, but its
 * hash tells of each field who changed it. Undefined where both changed the same.
 */
export function mergeFields(here: Fields, there: Fields, startHash: string | undefined): Fields | undefined {
  const differing = Object.keys(here).filter((name) => recordHash(here[name]) !== recordHash(there[name]));
  for (let choice = 0; choice < 2 ** differing.length; choice += 1) {
    const ours = differing.filter((_, place) => choice & (2 ** place));
    const from = (fields: Fields) => Object.fromEntries(ours.map((name) => [name, fields[name]]));
    if (recordHash({ ...here, ...from(there) }) === startHash) return { ...there, ...from(here) };
  }
  return undefined;
}
