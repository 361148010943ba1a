import type { StreamCut } from '../../../../shared/live/capture.ts';
import { videoFrame } from '../../player/video-frame.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { soundCorrection } from '../sync/sound-corrections.ts';

/** What a press on Clip needs of a player. */
interface PlaybackHandle {
  readonly sessionId: string;
  /** The playing time on the stream's clock; null before the first picture. */
  readonly time: () => number | null;
  readonly snapshot: () => string | null;
}

export function playbackOf({ state, time, picture }: LiveStream): PlaybackHandle | null {
  const { sessionId } = state.current();
  const snapshot = () => {
    const player = picture.player();
    return player && videoFrame(player.video);
  };
  return sessionId ? { sessionId, time, snapshot } : null;
}

export interface Moment {
  readonly sessionIds: string[];
  readonly cuts: StreamCut[];
  /** By session id. */
  readonly frames: Readonly<Record<string, string | null>>;
}

/** The moment that the user sees, all times first: nothing may be waited for before it is called. */
export function takeMoment(handles: readonly PlaybackHandle[]): Moment {
  const timed = handles.flatMap((handle) => {
    const end = handle.time();
    return end === null ? [] : [{ handle, end }];
  });
  const frames = Object.fromEntries(timed.map(({ handle }) => [handle.sessionId, handle.snapshot()]));
  return {
    sessionIds: timed.map(({ handle }) => handle.sessionId),
    cuts: timed.map(({ handle, end }) => ({ end, soundShift: soundCorrection(handle.sessionId) })),
    frames,
  };
}
