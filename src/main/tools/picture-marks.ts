/** What the first bytes of a picture file tell. */

export const isJpeg = (bytes: Uint8Array) => bytes[0] === 0xff && bytes[1] === 0xd8 && bytes[2] === 0xff;

export const WEBP_HEADER_BYTES = 21;
const ANIMATED = 2;

/** FFmpeg can't read these. */
export function isAnimatedWebp(firstBytes: Uint8Array): boolean {
  const word = (at: number) => String.fromCharCode(...firstBytes.subarray(at, at + 4));
  const extended = word(0) === 'RIFF' && word(8) === 'WEBP' && word(12) === 'VP8X';
  return extended && ((firstBytes[WEBP_HEADER_BYTES - 1] ?? 0) & ANIMATED) !== 0;
}
