/*
 * Adds up how well a stream plays, in a report that grows until the main process takes it.
 * `watchStream` starts two timers and listens to the phase: `look` measures watched time and
 * freezes from the count of frames, the listener counts reconnects and recoveries, and `send`
 * completes the report and hands it over. They share one `Watch`, whose `report` must be read
 * afresh after an `await`, because `send` replaces it once it is taken.
 */
import type { StreamWatch } from '../../../../shared/reports/stream-watch.ts';
import { newId } from '../../../frame/new-id.ts';
import type { LiveStream } from './live-stream.ts';
import { wantedQuality } from './quality-choice.ts';

/** Tells the main process how watching a stream goes. */

const LOOK_MS = 100;
const REPORT_MS = 5000;
/** A picture that stands still for so long is frozen. */
const FREEZE_MS = 250;

interface Watch {
  readonly stream: LiveStream;
  readonly openedAt: number;
  report: StreamWatch;
  /** When each quality showed, in milliseconds. */
  readonly qualities: Map<string, number>;
  readonly behind: number[];
  /** The frames drawn so far, and when there was last a new one. */
  frames: number;
  movedAt: number;
  lookedAt: number;
}

const watches = new Map<LiveStream, Watch>();

const begin = (streamerId: string, continued: boolean): StreamWatch => ({
  watchId: newId(),
  streamerId,
  watchedMs: 0,
  firstPictureMs: null,
  freezes: 0,
  freezeMs: 0,
  longestFreezeMs: 0,
  frozenMs: null,
  behindMedian: null,
  behindWorst: null,
  reconnects: 0,
  recovered: 0,
  streams: 1,
  reloads: 0,
  triedAgain: 0,
  quality: null,
  auto: true,
  failed: false,
  ended: null,
  continued,
});

const isAuto = ({ choice }: LiveStream) => wantedQuality(choice.current()) === 'auto';

/**
 * With an even count the upper middle one is taken: of four values, index 2. An empty list has
 * nothing there, hence null.
 */
const median = (values: readonly number[]) => values.toSorted((one, other) => one - other)[values.length >> 1] ?? null;

/** How long the picture has stood still although it should play; hidden time is no freeze. */
const stillMs = (stream: LiveStream): number | null => watches.get(stream)?.report.frozenMs ?? null;

/**
 * Books the freeze that runs, if there is one; a second call finds `frozenMs` null and adds
 * nothing.
 */
function endFreeze({ report }: Watch) {
  const lasted = report.frozenMs;
  if (lasted === null) return;
  report.freezes += 1;
  report.freezeMs += lasted;
  report.longestFreezeMs = Math.max(report.longestFreezeMs, lasted);
  report.frozenMs = null;
}

function look(watch: Watch) {
  const { stream, report } = watch;
  const now = performance.now();
  const passed = now - watch.lookedAt;
  watch.lookedAt = now;
  const player = stream.picture.player();
  const isHidden = stream.picture.element.ownerDocument.visibilityState === 'hidden';
  const { phase, quality } = stream.state.current();
  if (!player || player.video.paused || isHidden || phase === 'offline') {
    // Drags the start of a standstill along, otherwise an hour on a hidden page would count as one
    // long freeze on return.
    watch.movedAt = now;
    endFreeze(watch);
    return;
  }
  if (phase === 'playing') {
    report.watchedMs += passed;
    if (quality) watch.qualities.set(quality, (watch.qualities.get(quality) ?? 0) + passed);
  }
  const { totalVideoFrames, droppedVideoFrames } = player.video.getVideoPlaybackQuality();
  // Dropped frames were never shown, so a player that drops all it decodes counts as frozen.
  const frames = totalVideoFrames - droppedVideoFrames;
  if (frames !== watch.frames) {
    endFreeze(watch);
    watch.frames = frames;
    watch.movedAt = now;
  } else if (now - watch.movedAt >= FREEZE_MS) {
    // Set, not added to, as it runs from the last movement: looks at 300 and 400 ms give 300, then
    // 400, and a new frame seen at 500 books 400.
    report.frozenMs = now - watch.movedAt;
  }
}

async function send(watch: Watch, ended: StreamWatch['ended']) {
  const { stream, qualities, behind } = watch;
  const player = stream.picture.player();
  if (player && stream.state.current().phase === 'playing') behind.push(Math.min(3600, Math.max(0, player.latency())));
  const [longest] = [...qualities].toSorted(([, one], [, other]) => other - one);
  Object.assign(watch.report, {
    behindMedian: median(behind),
    behindWorst: behind.length ? Math.max(...behind) : null,
    streams: Math.max(watch.report.streams, watches.size),
    quality: longest?.[0] ?? null,
    auto: isAuto(stream),
    failed: stream.state.current().phase === 'failed',
    ended,
  } satisfies Partial<StreamWatch>);
  // Two sendings overlap when an answer takes longer than `REPORT_MS`. The id shows whether the
  // other one has already begun a new report, which must not be thrown away.
  const { watchId } = watch.report;
  // A failure counts as not told: the numbers stay and go out again under the same id with the
  // next sending.
  const isTold = await strovia.reportStreamWatch(watch.report).catch(() => false);
  // The computer slept, and the watch was told of as it was then.
  if (!isTold || watch.report.watchId !== watchId) return;
  watch.report = begin(stream.streamerId, true);
  qualities.clear();
  behind.length = 0;
}

/** Follows a stream until the returned function is called. */
export function watchStream(stream: LiveStream) {
  const now = performance.now();
  const report = begin(stream.streamerId, false);
  const watch: Watch = {
    stream,
    openedAt: now,
    report,
    qualities: new Map(),
    behind: [],
    frames: -1,
    movedAt: now,
    lookedAt: now,
  };
  watches.set(stream, watch);
  let phase = stream.state.current().phase;
  const stop = stream.state.subscribe(() => {
    const next = stream.state.current().phase;
    // The store also emits when only the quality changes; just a new phase counts here.
    if (next === phase) return;
    if (next === 'playing') {
      watch.movedAt = performance.now();
      watch.report.firstPictureMs ??= watch.report.continued ? null : performance.now() - watch.openedAt;
      if (phase !== 'starting') watch.report.recovered += 1;
    }
    if (next === 'reconnecting') watch.report.reconnects += 1;
    phase = next;
  });
  const looking = setInterval(() => look(watch), LOOK_MS);
  const reporting = setInterval(() => void send(watch, null), REPORT_MS);
  return () => {
    stop();
    clearInterval(looking);
    clearInterval(reporting);
    // Comes before the delete, since `send` reads `watches.size` ahead of its first `await`: this
    // stream still counts among those open together.
    void send(watch, phase === 'offline' ? 'offline' : 'closed');
    watches.delete(stream);
  };
}

/** The user has a stream loaded anew. */
export function reloadStream(stream: LiveStream) {
  const { phase, since, quality, failure } = stream.state.current();
  const report = watches.get(stream)?.report;
  if (report) report[phase === 'failed' ? 'triedAgain' : 'reloads'] += 1;
  void strovia.reportStreamReload({
    streamerId: stream.streamerId,
    state: phase,
    forMs: performance.now() - since,
    stillMs: phase === 'playing' ? stillMs(stream) : null,
    quality,
    auto: isAuto(stream),
    failure: phase === 'failed' ? failure : null,
  });
  stream.reload();
}
