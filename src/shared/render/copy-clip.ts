import type { Clip } from '../project/clip.ts';
import { isCropped } from '../project/crop.ts';
import { ADDED_LANES, type Project } from '../project/document.ts';
import type { Media } from '../project/media.ts';
import { fileInput } from './file-input.ts';
import { time } from './numbers.ts';
import { OUTPUT_SIZE, outputFps, segmentFrameCounts } from './output.ts';
import { INDEX_FIRST, PROGRESS, QUIET, SOUND_CODEC } from './render-args.ts';
import { timelineSegments } from './segments.ts';
import { type LoudnessLevel, SAMPLE_RATE } from './sound-filters.ts';
import { clipSoundFilter, finishedSoundFilter } from './sound-graph.ts';
import { isHeardVideo } from './sound-layers.ts';
import { isHdr } from './source-colours.ts';

/** An edit that is nothing but one untouched clip is cut out of its file: only the sound is made anew. */

/** How far a source's frame rate may be from the output's. */
const FPS_TOLERANCE = 0.1;

interface CopyCandidate {
  clip: Clip;
  media: Media;
}

/** The one clip, if its picture is already what the render would make of it. */
export function copyCandidate(project: Project): CopyCandidate | undefined {
  const [segment, ...others] = timelineSegments(project);
  if (segment?.kind !== 'clip' || others.length > 0 || segment.facecam) return undefined;
  if (ADDED_LANES.some((lane) => project[lane].length > 0) || project.opening || project.ending) return undefined;
  const { clip, media } = segment;
  const isFramed = clip.zoom !== 1 || clip.x !== 50 || clip.y !== 50 || isCropped(clip.crop);
  const { width, height } = OUTPUT_SIZE[project.settings.aspect];
  const isOutputSize = media.width === width && media.height === height;
  const isOutputRate = Math.abs((media.fps ?? 0) - outputFps(project)) <= FPS_TOLERANCE;
  return clip.speed === 1 && !isFramed && isHeardVideo(media) && isOutputSize && isOutputRate
    ? { clip, media }
    : undefined;
}

const JSON_PROBE = ['-v', 'error', '-print_format', 'json'];

export function probeStreamsArgs(path: string): string[] {
  const stream = 'codec_type,codec_name,pix_fmt,sample_aspect_ratio,color_transfer,start_time';
  const facts = `format=start_time:stream=${stream}:stream_side_data=rotation`;
  return [...JSON_PROBE, '-show_entries', facts, ...fileInput(path)];
}

interface ProbedStream {
  codec_type?: string;
  codec_name?: string;
  pix_fmt?: string;
  sample_aspect_ratio?: string;
  color_transfer?: string;
  start_time?: string;
  side_data_list?: { rotation?: unknown }[];
}

interface StreamsProbe {
  format?: { start_time?: string };
  streams?: ProbedStream[];
}

/** Where the file's own clock starts; undefined when its streams cannot be taken as they are. */
export function copyStartTime({ format, streams = [] }: StreamsProbe, fps: number): number | undefined {
  const video = streams.find(({ codec_type }) => codec_type === 'video');
  const audio = streams.find(({ codec_type }) => codec_type === 'audio');
  if (video?.codec_name !== 'h264' || video.pix_fmt !== 'yuv420p') return undefined;
  if (isHdr(video)) return undefined;
  if (!['1:1', '0:1', 'N/A'].includes(video.sample_aspect_ratio ?? 'N/A')) return undefined;
  if (video.side_data_list?.some(({ rotation }) => Number(rotation ?? 0) !== 0)) return undefined;
  const apart = Math.abs(Number(video.start_time) - Number(audio?.start_time));
  const start = Number(format?.start_time ?? video.start_time);
  return apart <= 1 / fps && Number.isFinite(start) ? start : undefined;
}

/** The first picture that is read at a time. */
export function keyframeProbeArgs(path: string, seconds: number): string[] {
  const interval = ['-select_streams', 'v:0', '-read_intervals', `${time(seconds)}%+#1`];
  return [...JSON_PROBE, ...interval, '-show_entries', 'packet=pts_time,flags', ...fileInput(path)];
}

interface PacketsProbe {
  packets?: { pts_time?: string; flags?: string }[];
}

export function startsOnKeyframe({ packets = [] }: PacketsProbe, seconds: number, fps: number): boolean {
  const [first] = packets;
  return first?.flags?.startsWith('K') === true && Math.abs(Number(first.pts_time) - seconds) < 0.5 / fps;
}

export function copyArgs(
  project: Project,
  { clip, media }: CopyCandidate,
  output: string,
  loudness: LoudnessLevel | null,
): string[] {
  const [samples = 1] = segmentFrameCounts([clip.duration], SAMPLE_RATE);
  const isHeard = project.settings.masterVolume > 0 && clip.volume > 0;
  const sound = `${clipSoundFilter(0, clip, samples)}[amix];${finishedSoundFilter(project, isHeard, loudness)}`;
  return [
    ...QUIET,
    ...['-ss', time(clip.in), '-t', time(clip.duration), ...fileInput(media.path)],
    ...['-filter_complex', sound, '-map', '0:v:0', '-map', '[aout]', '-c:v', 'copy'],
    ...SOUND_CODEC,
    ...INDEX_FIRST,
    ...PROGRESS,
    output,
  ];
}

/** Decodes the first seconds; whatever is wrong with them is written to the error output. */
export function decodeCheckArgs(path: string): string[] {
  return ['-hide_banner', '-nostdin', '-v', 'error', '-t', '3', '-i', path, '-f', 'null', '-'];
}
