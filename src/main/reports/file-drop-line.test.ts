/*
 * Checks the wording of the log line for drops on the timeline, on Media and nowhere, and that the
 * schema refuses malformed fields.
 */
import { expect, test } from 'vitest';
import { FileDropSchema } from '../../shared/reports/file-drop.ts';
import { fileDropLine } from './file-drop-line.ts';

test.each([
  [
    {
      place: 'timeline',
      lane: 'music',
      at: 12.5,
      files: [{ ext: 'mp3', kind: 'audio', landed: { lane: 'music', start: 3 } }],
    },
    'drop on the timeline, row none (music) at 12.50 s, pointer 100,200: mp3 audio → music 3.00 s',
  ],
  [
    {
      place: 'media',
      files: [
        { ext: '', kind: 'refused' },
        { ext: 'mp4', kind: 'video', landed: 'nowhere' },
      ],
      waited: true,
      skipped: 'failed',
    },
    'drop on Media, pointer 100,200: (no extension) refused; mp4 video → nowhere (placed once a held drag was let go, reading the files failed)',
  ],
  [
    { place: 'none', files: [], waited: 'no' },
    'files dragged in left without a drop, last over nothing, pointer 100,200',
  ],
])('%o', (drop, line) => {
  // Parsing first matters: the string 'no' in the third row is truthy and would add the note on
  // waiting if it reached fileDropLine as it is. The pointer 100.4,199.6 rounds to 100,200.
  expect(fileDropLine(FileDropSchema.parse({ x: 100.4, y: 199.6, ...drop }))).toBe(line);
});

test.each([{ row: 'A row' }, { files: [{ ext: 'ana.mp4', kind: 'video' }] }, { at: Number.NaN }])(
  'a drop with %o is not told of',
  (fields) => {
    // The row is spread last, so its field replaces the valid-looking one.
    expect(FileDropSchema.safeParse({ place: 'media', x: 0, y: 0, files: [], ...fields }).success).toBe(false);
  },
);
