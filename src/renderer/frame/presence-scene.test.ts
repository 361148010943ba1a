import { expect, test } from 'vitest';
import { presenceScene } from './presence-scene.ts';

test.each([
  ['viewer', 3, false, { kind: 'watching', streams: 3 }],
  ['viewer', 9, false, { kind: 'watching', streams: 6 }],
  ['viewer', 0, false, { kind: 'creating' }],
  ['editor', 2, true, { kind: 'editing' }],
  ['editor', 0, false, { kind: 'creating' }],
  ['home', 2, true, { kind: 'creating' }],
] as const)('%s with %i streams and an open clip: %s', (screen, streams, clipOpen, scene) => {
  expect(presenceScene(screen, streams, clipOpen)).toEqual(scene);
});
