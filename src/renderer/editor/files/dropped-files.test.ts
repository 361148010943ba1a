/*
 * Checks what is logged of dropped files: the extension read from a path, and the kind and landing
 * place of each file once a drop has been placed in a sample project.
 */
import { expect, test } from 'vitest';
import { dropFiles } from '../../../shared/edits/drop-media.ts';
import { sampleMedia, sampleProject } from '../../../shared/project/samples.ts';
import { droppedFiles, extensionOf } from './dropped-files.ts';

// A dot that opens the name, or that stands in a folder's name, makes no extension.
test.each([
  ['/a/.mp4', ''],
  ['/a.b/clip', ''],
  ['C:\\a\\Clip.MP4', 'mp4'],
  ['/a/notes.txt', 'other'],
])('the extension of %s is told as "%s"', (path, ext) => expect(extensionOf(path)).toBe(ext));

test('each dropped file is told with where it landed', () => {
  const song = (id: string) => sampleMedia({ id, path: `/${id}.mp3`, kind: 'audio', duration: 3 });
  // /lost.mp3 is in neither list, so it has to come out as unread.
  const answer = { items: [song('a'), song('b')], refused: [{ name: 'moving.webp', why: 'animated-webp' as const }] };
  const ids = ['one', 'two'];
  const project = dropFiles(sampleProject(), answer.items, 10, 'music', ids, true);
  const paths = ['/a.mp3', '/x/moving.webp', '/b.mp3', '/lost.mp3'];
  // The second song follows the first, which lasts 3: 10 + 3 = 13.
  expect(droppedFiles(paths, answer, { project, ids }).map(({ kind, landed }) => [kind, landed])).toEqual([
    ['audio', { lane: 'music', start: 10 }],
    ['refused', 'nowhere'],
    ['audio', { lane: 'music', start: 13 }],
    ['unread', 'nowhere'],
  ]);
});
