import type { BufferStatus } from '../../../../shared/live/buffer-status.ts';
import type { FailureReason } from '../../../../shared/words/failure.ts';

/** Why nothing can be clipped just now. */
export type Block =
  | 'bufferOff'
  | 'savingClip'
  | 'waitingStream'
  | 'tooSlowToRecord'
  | 'recordingFull'
  | { readonly failure: FailureReason };

export interface Clippable {
  /** Where the clip would end, on the stream's clock; null before the first picture. */
  readonly time: number | null;
  readonly status: BufferStatus | undefined;
}

interface Press {
  readonly rollingBuffer: boolean;
  readonly isSaving: boolean;
  readonly seconds: number;
  readonly streams: readonly Clippable[];
}

/** What is recorded last may still be on its way: a clip waits for it. */
const ON_ITS_WAY_MS = 4000;

const isCovered = ({ time, status }: Clippable, seconds: number) =>
  time !== null &&
  status?.ranges.some(({ start, end }) => start <= time - seconds * 1000 && end >= time - ON_ITS_WAY_MS);

/** The first reason that holds; null when a press gives a whole clip of each of the streams. */
export function whatBlocks({ rollingBuffer, isSaving, seconds, streams }: Press): Block | null {
  if (!rollingBuffer) return 'bufferOff';
  if (isSaving) return 'savingClip';
  if (!streams.length || streams.some(({ time }) => time === null)) return 'waitingStream';
  const short = streams.filter((stream) => !isCovered(stream, seconds));
  if (!short.length) return null;
  const failure = short.find(({ status }) => status?.failure)?.status?.failure;
  if (failure) return { failure };
  return streams.some(({ status }) => status?.struggling) ? 'tooSlowToRecord' : 'recordingFull';
}
