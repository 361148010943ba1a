import { join } from 'node:path';
import type { PlayedFormats } from '../../../shared/links/look-ups/choose-playback.ts';
import { cutJoined } from '../../hls/cut-joined.ts';
import { copyWithSound, PICTURES } from '../../hls/late-sound.ts';
import { type FetchedStream, fetchIntoFfmpeg } from '../fetching/fetch-into-ffmpeg.ts';
import { renewedAddresses } from '../fetching/fetch-segments.ts';
import type { MediaPlaylist } from '../fetching/media-playlist.ts';
import { SiteError } from '../fetching/site-errors.ts';
import { type OpenVod, renewVod, withAddresses } from '../open/open-vods.ts';
import type { VodFormat } from '../open/vod-format.ts';
import { type CutOptions, fromShownFrame, type Stretch } from './stretch.ts';

type Segmented = Extract<PlayedFormats, { kind: 'hls' }>;

/** Cuts a clip of the best quality, out of the segments that cover it and no others. */
export async function cutFromSegments(
  vod: OpenVod,
  { video, audio }: Segmented,
  stretch: Stretch,
  output: string,
  options: CutOptions,
): Promise<void> {
  const { from, to } = fromShownFrame(stretch, video[0].fps);
  const cover = (id: string) => covering(vod, id, { from, to }, options.signal);
  const [pictures, sounds] = await Promise.all([cover(video[0].id), audio && cover(audio.id)]);
  const count = pictures.segments.length + (sounds?.segments.length ?? 0);
  let come = 0;
  const arrived = () => {
    come += 1;
    options.onProgress(come / count);
  };
  const fetched = (stream: Covering, name: string, tracks: readonly string[]) => {
    const file = join(options.folder, name);
    const renew = () => newAddresses(vod, stream, options.signal);
    const fetching = { signal: options.signal, renew, arrived, isHurried: true };
    return fetchIntoFfmpeg(stream, [...tracks, '-c', 'copy', file], fetching).then(() => file);
  };
  const together = (tracks: readonly string[]) => {
    come = 0;
    return fetched(pictures, 'joined.mp4', tracks);
  };
  const [joined, sound] = await Promise.all([
    sounds ? fetched(pictures, 'joined.mp4', PICTURES) : copyWithSound(together),
    sounds && fetched(sounds, 'sound.mp4', ['-map', '0:a:0']),
  ]);
  await cutJoined({
    joined,
    from: from - pictures.start,
    to: to - pictures.start,
    ...(sound && sounds && { sound: { file: sound, from: from - sounds.start } }),
    output,
  });
}

/** The segments of one format that cover a stretch. */
interface Covering extends FetchedStream {
  readonly format: VodFormat;
  /** Where the first of them begins. */
  readonly start: number;
  /** Of which look-up their addresses are. */
  readonly lookUps: number;
}

async function covering(vod: OpenVod, id: string, { from, to }: Stretch, signal: AbortSignal): Promise<Covering> {
  const format = vod.formats.get(id);
  if (!format) throw new Error(`the VOD has no format ${id}`);
  const { segments: all, init } = await withAddresses(vod, () => segmentsOf(format, signal));
  const segments = all.filter(({ start, duration }) => start + duration > from && start < to);
  const [first] = segments;
  if (!first) throw new SiteError('the VOD has nothing there');
  const isTransport = init === null && format.format.isHls && format.format.video;
  return { format, segments, init, isTransport, start: first.start, lookUps: vod.lookUps };
}

async function segmentsOf(format: VodFormat, signal: AbortSignal): Promise<MediaPlaylist> {
  const { segments } = await format.read(signal, true);
  if (!segments) throw new SiteError("the VOD's playlist isn't one Strovia can read");
  return segments;
}

async function newAddresses(vod: OpenVod, { format, segments, lookUps }: Covering, signal: AbortSignal) {
  await renewVod(vod, lookUps);
  return renewedAddresses(segments, (await segmentsOf(format, signal)).segments);
}
