import { moveTimes } from '../../src/main/hls/ts-times.ts';

/** Segments of one minute stand for every later minute too, once their times are moved on. */
export function movedSegment(segment: Buffer, seconds: number): Buffer {
  if (seconds === 0) return segment;
  const bytes = Buffer.from(segment);
  if (segment[0] === 0x47) moveTimes(bytes, seconds);
  else moveMp4(bytes, seconds);
  return bytes;
}

/** MP4 in pieces with headers of their own: moves where each piece says that it begins. */
function moveMp4(bytes: Buffer, seconds: number) {
  const clock = bytes.readUInt32BE(bytes.indexOf('mdhd') + 16);
  for (let at = bytes.indexOf('tfdt'); at >= 0; at = bytes.indexOf('tfdt', at + 4)) {
    bytes.writeBigUInt64BE(bytes.readBigUInt64BE(at + 8) + BigInt(seconds * clock), at + 8);
  }
}
