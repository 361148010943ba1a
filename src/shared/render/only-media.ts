import { mediaKindOf } from '../project/media-kind.ts';

/**
 * What a file may be, whatever its name says. FFmpeg would also follow lists that only name other files: a downloaded
 * "video" could so bring the user's own ones into an edit.
 */
export const SELF_CONTAINED = 'mov,matroska,mpegts,mpeg,avi,flv,asf,ogg,mp3,aac,flac,wav,aiff';
const PICTURES = 'image2,png_pipe,jpeg_pipe,webp_pipe,bmp_pipe,gif,apng,mov';

const formatsOf = (input = '') => ['-format_whitelist', mediaKindOf(input) === 'image' ? PICTURES : SELF_CONTAINED];

/** FFmpeg's arguments, so that it reads nothing but media. Only an input whose format they tell is read as that. */
export function onlyMedia(args: readonly string[]): string[] {
  let options = 0;
  return args.flatMap((arg, at) => {
    if (arg !== '-i') return [arg];
    const isTold = args.slice(options, at).includes('-f');
    options = at + 2;
    return isTold ? [arg] : [...formatsOf(args[at + 1]), arg];
  });
}

/** The same for ffprobe, whose one file comes last. */
export const onlyProbedMedia = (args: readonly string[]): string[] => [...formatsOf(args.at(-1)), ...args];
