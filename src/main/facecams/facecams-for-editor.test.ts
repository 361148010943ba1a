/*
 * Checks that a remembered cam comes back only with a stretch that shows a box of its kind in
 * about the same place.
 */
import { expect, test } from 'vitest';
import { rememberedIn } from './facecams-for-editor.ts';

const cam = (left: number, kind: 'boxed' | 'greenscreen' = 'boxed') => ({
  box: [left, 0, left + 0.2, 0.2] as [number, number, number, number],
  kind,
});
const seen = (left: number) => ({ ...cam(left), score: 2 });

test('only chosen cams that show in the video come back, where they show', () => {
  const stretches = [
    { start: 0, end: 5, cams: [seen(0.01)] },
    { start: 5, end: 9, cams: [seen(0.7)] },
  ];
  const [streamer, guest] = [cam(0), cam(0.4)];
  // At 0 and 0.01 the boxes share 0.19 of 0.21, about 0.9.
  expect(rememberedIn({ stretches }, [streamer, guest])).toEqual({ cams: [streamer], stretches: [[0, 5]] });
  expect(rememberedIn({ stretches }, [guest, cam(0, 'greenscreen')])).toBeNull();
});
