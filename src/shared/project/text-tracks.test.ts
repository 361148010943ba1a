import { expect, test } from 'vitest';
import { replaceItem } from '../edits/replace-item.ts';
import { sampleClip, sampleProject, sampleText } from './samples.ts';
import { arrangeTextTracks, followTextClips } from './text-tracks.ts';

test('texts that overlap get tracks of their own, and the others keep theirs', () => {
  const texts = [0, 1, 2, 4].map((start) => sampleText({ id: `${start}`, start, duration: 3 }));
  const arranged = arrangeTextTracks(sampleProject({ texts }));
  expect(arranged.texts.map(({ track }) => track)).toEqual([0, 1, 2, 0]);
  expect(arrangeTextTracks(arranged)).toBe(arranged);
});

test('a text goes with the clip that it follows, and disappears with it', () => {
  const project = sampleProject({
    video: [sampleClip({ id: 'clip', start: 0, duration: 5 })],
    texts: [sampleText({ id: 'title', followClipId: 'clip' }), sampleText({ id: 'lost', followClipId: 'gone' })],
  });
  const followed = followTextClips(project);
  expect(followed.texts.map(({ id }) => id)).toEqual(['title']);
  expect(followTextClips(followed)).toBe(followed);

  const moved = replaceItem(followed, 'video', 'clip', { start: 2, duration: 4 });
  expect(moved.texts[0]).toMatchObject({ start: 2, duration: 4, followClipId: 'clip' });
  expect(replaceItem(moved, 'texts', 'title', { start: 2, x: 10 }).texts[0]).toMatchObject({ followClipId: 'clip' });
  expect(replaceItem(moved, 'texts', 'title', { start: 3 }).texts[0]).toMatchObject({ start: 3, followClipId: null });
});
