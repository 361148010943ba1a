import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { SyncKind, SyncRecord } from '../../../shared/sync/sync-record.ts';
import { batchRecords } from './batch-records.ts';
import { mergeFields } from './merge-fields.ts';
import { recordHash } from './record-hash.ts';

test('equal values have one hash, for as long as computers remember them', () => {
  expect(recordHash('abc')).toBe('b6413aebf829624f:5');
  expect(recordHash({ b: [1, null], a: 'é', c: undefined })).toBe(recordHash({ a: 'é', b: [1, undefined] }));
});

const record = (kind: SyncKind, id: string, data: object | null = {}): SyncRecord => ({ kind, id, data, updatedAt: 1 });
const ids = (batches: SyncRecord[][]) => batches.map((batch) => batch.map(({ id }) => id).join(' '));

test('a group travels with its social accounts, after the streamers that it names', () => {
  const socials = ['x', 'y'].map((id) => record('social', id, { groupId: 'g' }));
  const records = [
    record('prefs', 'prefs'),
    ...socials,
    record('group', 'g'),
    record('streamer', 's'),
    record('group', 'h'),
  ];
  expect(ids(batchRecords(records, 3))).toEqual(['s', 'x y g', 'h prefs']);
  expect(ids(batchRecords(records, 2))).toEqual(['s', 'x y', 'g h', 'prefs']);
  expect(ids(batchRecords([record('group', 'g', null), record('social', 'x', null)], 1))).toEqual(['g', 'x']);
});

test('what two computers changed in different fields of an item is all kept', () => {
  const who = fc.constantFrom('nobody', 'here', 'there');
  fc.assert(
    fc.property(fc.dictionary(fc.string(), who, { maxKeys: 6 }), (changes) => {
      const changedBy = (...computers: string[]) =>
        Object.fromEntries(Object.entries(changes).map(([name, by]) => [name, computers.includes(by) ? [by] : null]));
      const merged = mergeFields(changedBy('here'), changedBy('there'), recordHash(changedBy()));
      expect(merged).toEqual(changedBy('here', 'there'));
    }),
  );
  expect(mergeFields({ name: 'ours' }, { name: 'theirs' }, recordHash({ name: 'old' }))).toBeUndefined();
});
