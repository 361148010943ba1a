import { expect, test } from 'vitest';
import { sampleOverlay, sampleProject, sampleText } from '../project/samples.ts';
import { pinRows } from './pin-rows.ts';

test('pinning stores the rows shown, and leaves a pinned project alone', () => {
  const project = sampleProject({
    overlays: [sampleOverlay({ id: 'a', row: 0 })],
    texts: [sampleText({ id: 'b' })],
  });
  const pinned = pinRows(project);
  expect(pinned.texts[0]?.row).toBe(1);
  expect(pinned.overlays).toBe(project.overlays);
  expect(pinRows(pinned)).toBe(pinned);
});
