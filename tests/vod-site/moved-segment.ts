/** Segments of one minute stand for every later minute too, once their times are moved on. */
export const movedSegment = (segment: Buffer, seconds: number): Buffer =>
  seconds === 0 ? segment : segment[0] === 0x47 ? movedTs(segment, seconds) : movedMp4(segment, seconds);

const PACKET = 188;
const CLOCK = 90_000;
const WRAP = 2 ** 33;

/** MPEG-TS: moves the clock of the stream, and when its pictures and sounds are shown and decoded. */
function movedTs(segment: Buffer, seconds: number): Buffer {
  const bytes = Buffer.from(segment);
  const later = (time: number) => (time + seconds * CLOCK) % WRAP;
  for (let packet = 0; packet < bytes.length; packet += PACKET) {
    const isStart = ((bytes[packet + 1] ?? 0) & 0x40) !== 0;
    const fields = (bytes[packet + 3] ?? 0) >> 4;
    let at = packet + 4;
    if (fields & 2) {
      const length = bytes[at] ?? 0;
      if (length > 0 && (bytes[at + 1] ?? 0) & 0x10) {
        const low = (bytes[at + 6] ?? 0) >> 7;
        const clock = later(bytes.readUInt32BE(at + 2) * 2 + low);
        bytes.writeUInt32BE(Math.floor(clock / 2), at + 2);
        bytes[at + 6] = ((bytes[at + 6] ?? 0) & 0x7f) | ((clock % 2) << 7);
      }
      at += 1 + length;
    }
    if (!isStart || !(fields & 1) || bytes.readUIntBE(at, 3) !== 1) continue;
    const times = (bytes[at + 7] ?? 0) >> 6;
    if (times & 2) writeTime(bytes, at + 9, later(readTime(bytes, at + 9)));
    if (times === 3) writeTime(bytes, at + 14, later(readTime(bytes, at + 14)));
  }
  return bytes;
}

/** 33 bits, with a marker after the third, the eighteenth and the last. */
const readTime = (bytes: Buffer, at: number) =>
  (((bytes[at] ?? 0) >> 1) & 7) * 2 ** 30 +
  (bytes.readUInt16BE(at + 1) >> 1) * 2 ** 15 +
  (bytes.readUInt16BE(at + 3) >> 1);

function writeTime(bytes: Buffer, at: number, time: number) {
  bytes[at] = ((bytes[at] ?? 0) & 0xf1) | (Math.floor(time / 2 ** 30) << 1);
  bytes.writeUInt16BE((Math.floor(time / 2 ** 15) % 2 ** 15) * 2 + 1, at + 1);
  bytes.writeUInt16BE((time % 2 ** 15) * 2 + 1, at + 3);
}

/** MP4 in pieces with headers of their own: moves where each piece says that it begins. */
function movedMp4(segment: Buffer, seconds: number): Buffer {
  const bytes = Buffer.from(segment);
  const clock = bytes.readUInt32BE(bytes.indexOf('mdhd') + 16);
  for (let at = bytes.indexOf('tfdt'); at >= 0; at = bytes.indexOf('tfdt', at + 4)) {
    bytes.writeBigUInt64BE(bytes.readBigUInt64BE(at + 8) + BigInt(seconds * clock), at + 8);
  }
  return bytes;
}
