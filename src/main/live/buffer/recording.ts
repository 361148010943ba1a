import { setTimeout as sleep } from 'node:timers/promises';
import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import type { BufferStatus } from '../../../shared/live/buffer-status.ts';
import { type FailureReason, failureReason } from '../../../shared/words/failure.ts';
import { holdAwake } from '../../core/stay-awake.ts';
import { trackUsage } from '../../reports/track-usage.ts';
import { RefusedError, type Rendition } from '../renditions/rendition.ts';
import type { StreamSegment } from '../renditions/segment-list.ts';
import { createBufferFiles, WriteError } from './buffer-files.ts';
import { createPace } from './pace.ts';
import { tellEnded, tellSaved } from './recording-listeners.ts';
import { rangesOf, type SavedSegment } from './saved-segments.ts';

/** The page has the line for itself until it shows a picture, but for no longer. */
const HEAD_START_MS = 3000;
/** How long a segment that doesn't come holds up the next ones; a site's refusal is its last word sooner. */
const GIVE_UP_MS = 15_000;
const GIVE_UP_REFUSED_MS = 3000;
/** How often a stream is looked after that brings nothing any more. */
const SILENT_LOOK_MS = 3000;
/** When new addresses may be asked for, and how long not again. */
const FIRST_RENEWAL = { at: 0, wait: 30_000 };

/** What a recording needs to know of its stream. */
export interface RecordedStream {
  readonly id: string;
  readonly streamer: Pick<Streamer, 'platform' | 'channel' | 'name'>;
  /** The tallest first. */
  readonly renditions: readonly Rendition[];
  /** Settles when the page has something to show. */
  readonly shown: Promise<unknown>;
  /** Asks the site for new addresses: those of a quality that nobody has played for long may have lapsed. */
  readonly renew: () => Promise<void>;
}

/** Keeps the last minutes of a stream on disk, in the best quality that the line allows. */
export function startRecording(stream: RecordedStream) {
  const files = createBufferFiles();
  const pace = createPace();
  let saved: readonly SavedSegment[] = [];
  let last: { readonly segment: StreamSegment; readonly rendition: Rendition } | null = null;
  let failingSince: number | null = null;
  let failure: FailureReason | null = null;
  let renewal = FIRST_RENEWAL;
  const seconds = { saved: 0, lost: 0 };
  let stopped = false;
  let letSleep: (() => void) | null = null;
  let wake = () => {};

  const current = () => stream.renditions[Math.min(pace.lowered, stream.renditions.length - 1)];

  const present = () => saved.filter(({ file }) => files.has(file));

  /** What comes after the last segment; in another quality its time tells where that is. */
  function waiting(rendition: Rendition): readonly StreamSegment[] {
    if (!last) return rendition.segments;
    const { place, start, duration } = last.segment;
    return rendition === last.rendition
      ? rendition.segments.filter((segment) => segment.place > place)
      : rendition.segments.filter((segment) => segment.start > start + duration * 500);
  }

  const noteFetch = (took: number, { duration }: StreamSegment) =>
    pace.fetched(took, duration * 1000, stream.renditions.length);

  async function save(rendition: Rendition, segment: StreamSegment) {
    const { duration, start, afterBreak, initUrl } = segment;
    const { path, written } = files.keep(rendition, segment);
    const header = initUrl ? files.keepHeader(rendition, initUrl) : null;
    const [took] = await Promise.all([written, header?.written]);
    const initFile = header?.path ?? null;
    const sequence = (saved.at(-1)?.sequence ?? -1) + 1;
    const entry = { sequence, file: path, start, duration, initFile, variant: rendition.quality, afterBreak };
    saved = [...present(), entry];
    seconds.saved += duration;
    renewal = FIRST_RENEWAL;
    noteFetch(took, segment);
    tellSaved(stream.id, entry);
  }

  /** Answers whether the recording can go on with the next segment. */
  async function take(rendition: Rendition, segment: StreamSegment): Promise<boolean> {
    const asked = performance.now();
    try {
      if (!segment.isAdvertisement) await save(rendition, segment);
      failure = null;
    } catch (error) {
      if (error instanceof WriteError) {
        if (!failure) console.warn('[buffer]', error);
        failure = failureReason(error);
        return false;
      }
      if ((error as Error).name === 'TimeoutError') noteFetch(performance.now() - asked, segment);
      failingSince ??= asked;
      const limit = error instanceof RefusedError ? GIVE_UP_REFUSED_MS : GIVE_UP_MS;
      if (performance.now() - failingSince < limit) return false;
      seconds.lost += segment.duration;
    }
    failingSince = null;
    last = { segment, rendition };
    return true;
  }

  /** More and more rarely, for the broadcast may be over. */
  async function renew() {
    if (performance.now() < renewal.at) return;
    renewal = { at: performance.now() + renewal.wait, wait: 2 * renewal.wait };
    await stream.renew().catch((error) => console.warn("[buffer] a stream's addresses can't be renewed:", error));
  }

  /** Takes all that is new. */
  async function follow(rendition: Rendition) {
    try {
      await rendition.refresh();
    } catch (error) {
      // Nothing is lost yet: the site lists what came meanwhile for a while.
      if (error instanceof RefusedError) await renew();
      return;
    }
    for (const segment of waiting(rendition)) {
      if (stopped || current() !== rendition || !(await take(rendition, segment))) return;
    }
  }

  async function run() {
    await Promise.race([stream.shown, sleep(HEAD_START_MS)]);
    while (!stopped) {
      const rendition = current();
      const isOver = !rendition || (rendition.ended && waiting(rendition).length === 0);
      if (!isOver) await follow(rendition);
      // Not every site says that a broadcast is over, and its tile may stay open all night.
      const isSilent = isOver || rendition.isDead;
      if (isSilent) {
        letSleep?.();
        letSleep = null;
      } else {
        letSleep ??= holdAwake('recording');
      }
      await new Promise<void>((resolve) => {
        wake = resolve;
        setTimeout(resolve, isSilent ? SILENT_LOOK_MS : rendition.targetDuration * 500);
      });
    }
  }
  run()
    .catch((error) => console.error('[buffer] a recording failed', error))
    .finally(() => letSleep?.());

  function report() {
    if (seconds.saved + seconds.lost === 0) return;
    const { platform, channel } = stream.streamer;
    trackUsage('stream_recording_ended', {
      site: platform,
      channel: `${platform}/${channel}`,
      seconds: Math.round(seconds.saved),
      lost: Math.round(seconds.lost),
    });
    seconds.saved = seconds.lost = 0;
  }

  return {
    stream,
    files,
    /** In the order of the stream. */
    get saved() {
      return present();
    },
    get status(): BufferStatus {
      const lowered = pace.lowered > 0 ? (current()?.quality.replace(/p.*/, 'p') ?? null) : null;
      return { ranges: rangesOf(present()), lowered, struggling: pace.struggling, failure };
    },
    /** Whether what the page fetches of this quality is to be kept. */
    records: (rendition: Rendition) => !stopped && rendition === current(),
    /** Looks for new segments at once. */
    hurry: () => wake(),
    /** Tells how it went, once. */
    report,
    /** Clips that were asked for get what is still on its way. */
    async stop() {
      report();
      await files.whenFree();
      if (stopped) return;
      stopped = true;
      wake();
      tellEnded(stream.id);
      await files.remove().catch((error) => console.warn("[buffer] a recording couldn't be removed:", error));
    },
  };
}
export type Recording = ReturnType<typeof startRecording>;
