/** What the first bytes of a picture file tell. */

/** The pictures that we keep, with the endings of their files. */
export const PICTURE_ENDINGS = { 'image/jpeg': 'jpg', 'image/png': 'png', 'image/webp': 'webp', 'image/gif': 'gif' };
type PictureType = keyof typeof PICTURE_ENDINGS;

export const isJpeg = (bytes: Uint8Array) => bytes[0] === 0xff && bytes[1] === 0xd8 && bytes[2] === 0xff;

const wordAt = (bytes: Uint8Array, at: number) => String.fromCharCode(...bytes.subarray(at, at + 4));

export function pictureType(bytes: Uint8Array): PictureType | null {
  if (bytes[0] === 0x89 && wordAt(bytes, 1).startsWith('PNG')) return 'image/png';
  if (isJpeg(bytes)) return 'image/jpeg';
  if (wordAt(bytes, 0) === 'RIFF' && wordAt(bytes, 8) === 'WEBP') return 'image/webp';
  return wordAt(bytes, 0) === 'GIF8' ? 'image/gif' : null;
}

/** Sites give their pictures these whatever their names say. */
export const isAvif = (firstBytes: Uint8Array) =>
  wordAt(firstBytes, 4) === 'ftyp' && ['avif', 'avis'].includes(wordAt(firstBytes, 8));

export const WEBP_HEADER_BYTES = 21;
const ANIMATED = 2;

/** FFmpeg can't read these. */
export function isAnimatedWebp(firstBytes: Uint8Array): boolean {
  const extended = pictureType(firstBytes) === 'image/webp' && wordAt(firstBytes, 12) === 'VP8X';
  return extended && ((firstBytes[WEBP_HEADER_BYTES - 1] ?? 0) & ANIMATED) !== 0;
}
