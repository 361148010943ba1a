/*
 * Checks `looksLikeFont` on tiny files built by hand, each just large enough to pass; a case then
 * changes one number to push it over a limit.
 */
import { expect, test } from 'vitest';
import { looksLikeFont } from './looks-like-font.ts';

/** A font of one table that lies between these offsets. */
function sfnt({ tag = 'OTTO', tables = 1, at = 28, length = 12 } = {}): Buffer {
  // 12 bytes of header, 16 for one table record and 12 of table make 40. The table at 28 therefore
  // ends exactly at the end, and a length of 13 is one too many.
  const file = Buffer.alloc(40);
  file.write(tag, 'latin1');
  file.writeUInt16BE(tables, 4);
  // The record starts at 12 and holds its table's offset 8 bytes in and its length 12 bytes in.
  file.writeUInt32BE(at, 20);
  file.writeUInt32BE(length, 24);
  return file;
}

function woff({ length = 44, tables = 1 } = {}): Buffer {
  const file = Buffer.alloc(44);
  file.write('wOF2', 'latin1');
  file.writeUInt32BE(length, 8);
  file.writeUInt16BE(tables, 12);
  return file;
}

/** A collection whose first font stands behind its header. */
function collection({ count = 1, first = 16 } = {}): Buffer {
  const header = Buffer.alloc(16);
  header.write('ttcf', 'latin1');
  header.writeUInt32BE(count, 8);
  header.writeUInt32BE(first, 12);
  // Table offsets count from the start of the whole file, so 28 becomes 44 behind the 16-byte
  // header.
  return Buffer.concat([header, sfnt({ at: 44 })]);
}

test.each([
  ['a font', sfnt(), true],
  ['a TrueType font', sfnt({ tag: '\0\x01\0\0' }), true],
  ['a font whose table is cut off', sfnt({ length: 13 }), false],
  ['a font without tables', sfnt({ tables: 0 }), false],
  ['a font with fewer records than it says', sfnt({ tables: 3 }), false],
  ['a web font', woff(), true],
  ['a web font of another length', woff({ length: 45 }), false],
  ['a web font without tables', woff({ tables: 0 }), false],
  ['a collection', collection(), true],
  ['an empty collection', collection({ count: 0 }), false],
  ['a collection whose first font lies outside', collection({ first: 60 }), false],
  ['a text', Buffer.from('this is no font at all'), false],
  ['next to nothing', Buffer.from('OTTO'), false],
])('%s: %#', (_, file, isFont) => {
  expect(looksLikeFont(file)).toBe(isFont);
});
