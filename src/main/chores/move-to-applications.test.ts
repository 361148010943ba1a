import { expect, test } from 'vitest';
import { deviceOf } from './disk-image.ts';
import { macBundleProblem } from './mac-bundle.ts';
import { offersMove } from './move-to-applications.ts';

test.each([
  ['/usr/local/bin/node', {}, 'not-a-bundle'],
  ['/private/var/AppTranslocation/1/d/Strovia.app/Contents/MacOS/Strovia', {}, 'translocated'],
  ['/Volumes/Strovia/Strovia.app/Contents/MacOS/Strovia', { '/Volumes/Strovia/Strovia.app': 'EROFS' }, 'read-only'],
  ['/Users/ana/Strovia.app/Contents/MacOS/Strovia', { '/Users/ana': 'EACCES' }, 'needs-admin'],
  ['/Users/ana/Strovia.app/Contents/MacOS/Strovia', { '/Users/ana': 'ENOENT' }, null],
])('%s with %o: %s', (executable, errors: Record<string, string>, problem) => {
  expect(macBundleProblem(executable, (path) => errors[path] ?? null)).toBe(problem);
});

const facts = {
  problem: 'read-only',
  isWritable: true,
  hasDeclined: false,
  running: '1.2.3',
  installed: null,
} as const;
test.each([
  [{}, true],
  [{ installed: '1.2.2' }, true],
  [{ installed: '1.2.3' }, false],
  [{ installed: '' }, false],
  [{ problem: 'needs-admin' as const }, false],
  [{ hasDeclined: true }, false],
  [{ isWritable: false }, false],
])('a copy on a disk image with %o is offered the move: %s', (change, offered) => {
  expect(offersMove({ ...facts, ...change })).toBe(offered);
});

test('the disk image is found by where it is mounted', () => {
  const images = `framework       : 671
================================================
image-path      : /Users/ana/Other.dmg
/dev/disk4\tGUID_partition_scheme\t
/dev/disk4s1\t48465300\t/Volumes/Strovia 2
================================================
image-path      : /Users/ana/Strovia.dmg
/dev/disk5\tGUID_partition_scheme\t
/dev/disk5s1\t48465300\t/Volumes/Strovia
`;
  expect(deviceOf('/Volumes/Strovia/Strovia.app', images)).toBe('/dev/disk5');
  expect(deviceOf('/Volumes/Strov', images)).toBeNull();
});
