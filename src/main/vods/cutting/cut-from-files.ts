import type { PlayedFormats } from '../../../shared/links/look-ups/choose-playback.ts';
import { redactAddresses } from '../../../shared/redact-addresses.ts';
import { BROWSER_USER_AGENT } from '../../core/browser-user-agent.ts';
import { ffmpegSupportsRequestSize, runFfmpeg } from '../../tools/ffmpeg.ts';
import { type CutOptions, fromShownFrame, type Stretch } from './stretch.ts';

/** YouTube slows longer answers. */
const MOST_AT_ONCE = 10 * 1024 * 1024;
const SILENCE_LIMIT_MS = 30_000;

/** Cuts a clip out of plain files: FFmpeg asks the site for the parts that it needs. */
export async function cutFromFiles(
  { video, audio }: Extract<PlayedFormats, { kind: 'split' }>,
  stretch: Stretch,
  output: string,
  { signal }: CutOptions,
): Promise<void> {
  const { from, to } = fromShownFrame(stretch, video.fps);
  const inParts = (await ffmpegSupportsRequestSize(signal)) ? ['-request_size', `${MOST_AT_ONCE}`] : [];
  const input = (address: string) => [
    ...['-protocol_whitelist', 'http,https,tcp,tls,crypto', '-user_agent', BROWSER_USER_AGENT],
    ...['-rw_timeout', `${SILENCE_LIMIT_MS * 1000}`, ...inParts, '-ss', from.toFixed(6), '-i', address],
  ];
  const inputs = video.url === audio.url ? input(video.url) : [...input(video.url), ...input(audio.url)];
  const sound = video.url === audio.url ? '0:a:0' : '1:a:0';
  const { code, stderr } = await runFfmpeg(
    [
      ...['-nostdin', '-v', 'error', '-y', ...inputs, '-t', (to - from).toFixed(6)],
      ...['-map', '0:v:0', '-map', sound, '-c', 'copy', '-movflags', '+faststart', output],
    ],
    { signal, timeoutMs: 0 },
  );
  if (code !== 0) throw new Error(`FFmpeg couldn't cut the VOD's files: ${redactAddresses(stderr)}`);
}
