import type { Media } from '../project/media.ts';

/**
 * Of a transport stream FFmpeg counts the time from the earliest of the streams that it reads. Pictures are therefore
 * read together with the sound, and sound together with the pictures: what begins later would be early alone.
 */
export const isTransportStream = ({ path, format }: Pick<Media, 'path' | 'format'>) =>
  format === 'mpegts' || /\.ts$/i.test(path);

/**
 * Where a recording broke off for a while, or only its sound did, FFmpeg would close the hole as it reads across it, and all
 * that follows would be early. Times that go back look like more than a day to it, and go on from where they were.
 */
export const KEEP_HOLES = ['-dts_delta_threshold', '86400'];
