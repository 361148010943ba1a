import { currentAccounts } from '../../../stores/accounts-mirror.ts';
import { liveStatusNow } from '../../../stores/live-status-mirror.ts';
import { settingsNow } from '../../../stores/settings-store.ts';
import { storeOf } from '../../../stores/store.ts';
import { getLevel, onLevel } from '../../../widgets/volume-level.ts';
import { sleep } from '../../player/take-over.ts';
import { keepQuality, maxHeight } from '../quality/auto-quality.ts';
import { changeSession, MAX_TILES, session } from '../session/session.ts';
import { isOver, type LiveStream, openLiveStream } from '../stream/live-stream.ts';
import { watchStream } from '../stream/stream-watch.ts';
import { soundCorrection } from '../sync/sound-corrections.ts';
import { follow } from '../sync/stream-sync.ts';
import { bringBack as closeOwnWindow, inOwnWindow } from './own-window.ts';

/**
 * The streams that play on this page, on whatever screen. One that the user closes stops recording; one that is merely
 * replaced or left is let go: it records on for two minutes, and comes back with its footage.
 */

export const openStreams = storeOf<readonly LiveStream[]>([]);
/** Whose sound is on, or will be when they are back. */
export const heard = storeOf<readonly string[]>([session.current().main].filter((id) => id !== null));

const LET_GO_MOST = 6;
let recordingOn: readonly { streamerId: string; sessionId: string }[] = [];
const stopLooking = new Map<LiveStream, () => void>();

const CHECK_MS = 2000;
/** The status that is known may be a minute old. */
const OFFLINE_MS = 15_000;
const UNKNOWN_MS = 60_000;

const streamOf = (streamerId: string) => openStreams.current().find((each) => each.streamerId === streamerId);

/** YouTube has no status, so its streamers are simply tried. */
async function untilLive(streamerId: string, signal: AbortSignal) {
  const from = performance.now();
  const lasted = (ms: number) => performance.now() - from >= ms;
  while (!signal.aborted) {
    await sleep(CHECK_MS);
    const status = liveStatusNow()?.[streamerId];
    if (status ? status.live && lasted(OFFLINE_MS) : lasted(UNKNOWN_MS)) return;
  }
}

function applySound() {
  for (const { streamerId, picture } of openStreams.current()) {
    picture.setSound(getLevel(), heard.current().includes(streamerId));
  }
}
heard.subscribe(applySound);
onLevel(applySound);

function open(streamerId: string) {
  const stream = openLiveStream(streamerId, {
    maxHeight,
    untilLive,
    onOpened: (sessionId, opened) => {
      // It was closed while it still opened, and nobody has opened it again.
      if (!openStreams.current().includes(opened) && !streamOf(streamerId)) void strovia.closeStream(sessionId);
    },
  });
  const ends = [
    follow({
      player: () => (stream.state.current().phase === 'playing' ? stream.picture.player() : null),
      safePace: stream.safePace,
      soundShift: () => (heard.current().length > 1 ? soundCorrection(stream.state.current().sessionId ?? '') : 0),
    }),
    keepQuality(stream),
    watchStream(stream),
  ];
  stopLooking.set(stream, () => {
    for (const end of ends) end();
  });
  return stream;
}

function end(stream: LiveStream) {
  if (inOwnWindow.current() === stream) closeOwnWindow();
  stopLooking.get(stream)?.();
  stopLooking.delete(stream);
  stream.end();
  openStreams.emit(openStreams.current().filter((other) => other !== stream));
}

/** Ends the picture and leaves the recording to itself. */
export function letGo(stream: LiveStream) {
  // The screens that part with it at the same moment don't know of each other.
  if (!openStreams.current().includes(stream)) return;
  const { sessionId } = stream.state.current();
  end(stream);
  if (!sessionId) return;
  recordingOn = [...recordingOn, { streamerId: stream.streamerId, sessionId }];
  endRecordings(recordingOn.slice(0, -LET_GO_MOST));
}

function endRecordings(oldest: typeof recordingOn) {
  for (const { sessionId } of oldest) void strovia.closeStream(sessionId);
  recordingOn = recordingOn.slice(oldest.length);
}

/** For a line that can't keep up: what nobody watches gives way. */
export const closeLetGo = () => endRecordings(recordingOn);

/** Somebody is always heard unless the user wants silence: the main stream where nobody else is. */
function keepSound(before: readonly string[]) {
  const here = openStreams.current().map(({ streamerId }) => streamerId);
  const stay = before.filter((id) => here.includes(id));
  const { main } = session.current();
  const first = main && here.includes(main) ? main : here[0];
  heard.emit(stay.length || !before.length || !first ? stay : [first]);
  applySound();
}

/** Shows these streams and no others. Unless told who is heard, the sound stays, or goes to the first that comes. */
export function showOnly(streamerIds: readonly string[], sounds?: readonly string[]) {
  const ids = streamerIds.slice(0, MAX_TILES);
  const before = openStreams.current();
  const kept = session.current().main;
  changeSession({ streamerIds: ids, main: kept && ids.includes(kept) ? kept : (ids[0] ?? null) });
  // Who comes back is no longer one of those that may have to end.
  recordingOn = recordingOn.filter(({ streamerId }) => !ids.includes(streamerId));
  for (const stream of before) if (!ids.includes(stream.streamerId)) letGo(stream);
  // Whoever presses the row of a stream that has failed doesn't want to wait for its next try.
  for (const stream of openStreams.current()) if (stream.state.current().phase === 'failed') stream.reload();
  openStreams.emit(ids.map((id) => streamOf(id) ?? open(id)));
  // Where nothing plays on that was there before, what comes is a first stream again.
  const goesOn = before.some((stream) => ids.includes(stream.streamerId) && !isOver(stream));
  const come = ids.filter((id) => !before.some(({ streamerId }) => streamerId === id));
  keepSound(sounds ?? (goesOn || !come.length ? heard.current() : come.slice(0, 1)));
}

/** A later stream opens silent. */
export function openAlongside(streamerId: string) {
  const { streamerIds } = session.current();
  if (streamerIds.includes(streamerId) || streamerIds.length >= MAX_TILES) return;
  showOnly([...streamerIds, streamerId]);
}

/** The user has no more use for it: its recording ends too. */
export function closeStream(streamerId: string) {
  const stream = streamOf(streamerId);
  if (!stream) return;
  const { sessionId } = stream.state.current();
  end(stream);
  void strovia.closeStream(sessionId ?? streamerId);
  const ids = session.current().streamerIds.filter((id) => id !== streamerId);
  const { main } = session.current();
  changeSession({ streamerIds: ids, main: main === streamerId ? (ids[0] ?? null) : main });
  keepSound(heard.current());
}

/** A speaker is pressed: the sound moves there, or one more is heard. */
export function switchSound(streamerId: string) {
  const now = heard.current();
  const isOn = now.includes(streamerId);
  if (isOn) heard.emit(now.filter((id) => id !== streamerId));
  else heard.emit(settingsNow()?.severalSounds ? [...now, streamerId] : [streamerId]);
}

/** The one that a press on "Clip all" opens, and that goes on in the corner. */
export function foremost(among = openStreams.current()): LiveStream | undefined {
  const order = [...heard.current(), session.current().main];
  return order.map((id) => among.find(({ streamerId }) => streamerId === id)).find(Boolean) ?? among[0];
}

/** Opens what was open last; who is known to be offline stays out. */
export function bringBack() {
  const status = liveStatusNow();
  const ids = session.current().streamerIds.filter((id) => {
    return streamerOf(id) && (streamOf(id) || status?.[id]?.live !== false);
  });
  showOnly(ids, heard.current());
}

export const streamerOf = (streamerId: string) =>
  currentAccounts()?.streamers.find((streamer) => streamer.id === streamerId);
