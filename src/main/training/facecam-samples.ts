import { setTimeout as sleep } from 'node:timers/promises';
import type { RememberFacecams } from '../../shared/facecams/remember.ts';
import type { MediaSource } from '../../shared/project/media.ts';
import { buildSettings } from '../build-settings.ts';
import { devSetting } from '../dev-settings.ts';
import { loadOpenProject } from '../projects/project-store.ts';
import { readInstallId } from '../reports/install-id.ts';
import { sessionToken } from '../sign-in/session.ts';
import { grabFrame } from './grab-frame.ts';
import { FacecamSampleSchema } from './sample-schemas.ts';
import { sampleSender } from './send-sample.ts';
import { trainingAllowed } from './training-allowed.ts';

type Cams = RememberFacecams['found'];

/** Within this time the user may still think better of a choice. */
const DELAY_MS = 20_000;

const frames = sampleSender('/v1/frames', 'frame', 30_000);
/** Videos of which this run has sent a frame. */
const sent = new Set<string>();
/** The newest choice for each video. */
const waiting = new Map<string, object>();

/** The moment of which the frame is taken: the middle one, in seconds of the video. */
export const sampleTime = (times: readonly number[]) => times[Math.floor(times.length / 2)] ?? 0;

/**
 * Offers a frame with the cams that the user settled on. `own`: what the video's own analysis finds in it, where the user
 * was shown another's; null when that can't be told.
 */
export async function queueFacecamSample(choice: RememberFacecams, own?: Promise<Cams | null>): Promise<void> {
  const { mediaPath } = choice;
  // A later session may be somebody else's.
  const token = sessionToken();
  if (!token || !trainingAllowed() || sent.has(mediaPath) || frames.isPaused()) return;
  const { media } = await loadOpenProject();
  const source = media.find(({ path, kind }) => path === mediaPath && kind === 'video')?.source;
  if (!source) return;
  waiting.set(mediaPath, choice);
  const isNewest = () => waiting.get(mediaPath) === choice;
  await sleep(Number(devSetting('STROVIA_FRAME_DELAY_MS') ?? DELAY_MS), undefined, { ref: false });
  if (!isNewest()) return;
  const found = own ? await own : choice.found;
  if (found && isNewest()) await sendFacecamSample(token, { ...choice, found }, source);
}

async function sendFacecamSample(
  token: string,
  { mediaPath, times, cams, found }: RememberFacecams,
  source: MediaSource,
) {
  const mayGo = () => trainingAllowed() && sessionToken() === token && !sent.has(mediaPath);
  if (!mayGo()) return;
  const time = sampleTime(times);
  const frame = await grabFrame(mediaPath, time);
  if (!frame) return;
  const { default: sharp } = await import('sharp');
  const { width, height } = await sharp(frame).metadata();
  const { platform, url, at, liveAt } = source;
  const sample = FacecamSampleSchema.parse({
    version: 1,
    kind: 'facecam',
    installId: readInstallId(),
    appVersion: buildSettings.version,
    source: { platform, url, at: Math.round(((at ?? 0) + time) * 1000) / 1000 },
    width,
    height,
    labels: {
      found,
      chosen: cams,
      ...(liveAt !== undefined && { capturedAt: new Date(liveAt + time * 1000).toISOString() }),
    },
  });
  if (!mayGo()) return;
  sent.add(mediaPath);
  await frames.send(token, sample, 'frame', new File([new Uint8Array(frame)], 'frame.jpg', { type: 'image/jpeg' }));
}
