import { KEEP_HOLES } from '../../shared/render/transport-stream.ts';

/**
 * Reads a transport stream whose times run through. Its sound may begin late, and FFmpeg knows a sound only once it has
 * heard some: so it looks as far as a clip is long, and holds no more bytes than that meanwhile.
 */
export const TRANSPORT = ['-f', 'mpegts', '-analyzeduration', '600M', '-probesize', '250M', ...KEEP_HOLES];

export const PICTURES = ['-map', '0:v:0'];
/** Sites add data tracks, which MP4 doesn't take. */
const WITH_SOUND = [...PICTURES, '-map', '0:a:0?'];

/** What FFmpeg ends with when a stream tells of a sound that never comes: while copying, and as each release decodes. */
const UNHEARD = /sample rate not set|Cannot determine format of input|time_base to value 1\/0|Neither number of/;
export const isUnheard = (said: string) => UNHEARD.test(said);

/** Copies a stream with its sound, and without where it tells of one that never comes: no file takes that. */
export async function copyWithSound<File>(copy: (tracks: readonly string[]) => Promise<File>): Promise<File> {
  try {
    return await copy(WITH_SOUND);
  } catch (error) {
    if (!isUnheard(String(error))) throw error;
    return copy(PICTURES);
  }
}
