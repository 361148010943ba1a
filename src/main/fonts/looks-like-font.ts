/**
 * Tells fonts from other files by their signature, then checks that the sizes they state fit the
 * bytes that are there.
 */
const VERSIONS = ['\0\x01\0\0', 'OTTO', 'true', 'typ1'];

/** Whether a file is a font as far as its own lengths and offsets tell; browsers refuse those that are cut off. */
export function looksLikeFont(file: Buffer): boolean {
  if (file.length < 12) return false;
  const tag = tagAt(file, 0);
  if (tag === 'wOFF' || tag === 'wOF2') {
    return file.length >= 44 && file.readUInt32BE(8) === file.length && file.readUInt16BE(12) > 0;
  }
  if (tag !== 'ttcf') return hasSoundTables(file, 0);
  const count = file.readUInt32BE(8);
  // One font needs 16 bytes: 12 of header and 4 for its offset.
  if (count === 0 || 12 + 4 * count > file.length) return false;
  // Only the first font of a collection is looked at.
  return hasSoundTables(file, file.readUInt32BE(12));
}

function hasSoundTables(file: Buffer, start: number): boolean {
  // The length is checked first, because reading a number past the end of a buffer throws.
  if (start + 12 > file.length || !VERSIONS.includes(tagAt(file, start))) return false;
  const count = file.readUInt16BE(start + 4);
  const records = start + 12;
  if (count === 0 || records + 16 * count > file.length) return false;
  return Array.from({ length: count }, (_, index) => records + 16 * index).every(
    (record) => file.readUInt32BE(record + 8) + file.readUInt32BE(record + 12) <= file.length,
  );
}

const tagAt = (file: Buffer, offset: number) => file.toString('latin1', offset, offset + 4);
