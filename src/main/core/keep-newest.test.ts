import { mkdtempSync, readdirSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { keepNewest } from './keep-newest.ts';

test('the oldest files of a kind go, and all others stay', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-newest-'));
  for (const [name, age] of [
    ['a.json', 3],
    ['b.json', 1],
    ['c.json', 2],
    ['rates', 9],
  ] as const) {
    writeFileSync(join(folder, name), '');
    utimesSync(join(folder, name), 1e9 - age, 1e9 - age);
  }
  const isJson = (name: string) => name.endsWith('.json');
  await keepNewest(folder, isJson, 3);
  expect(readdirSync(folder)).toHaveLength(4);
  await keepNewest(folder, isJson, 2);
  expect(readdirSync(folder).sort()).toEqual(['b.json', 'c.json', 'rates']);
});
