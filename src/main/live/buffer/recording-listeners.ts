import type { SavedSegment } from './saved-segments.ts';

type SegmentListener = (recordingId: string, segment: SavedSegment) => void;
type EndListener = (recordingId: string) => void;

const segmentListeners = new Set<SegmentListener>();
const endListeners = new Set<EndListener>();

/** Hears of every segment of every recording, in the order of the stream. */
export const onSegmentSaved = (listener: SegmentListener) => void segmentListeners.add(listener);
/** Hears of the end of a recording, whose files go then. */
export const onRecordingEnded = (listener: EndListener) => void endListeners.add(listener);

export const tellSaved = (recordingId: string, segment: SavedSegment) => tell(segmentListeners, recordingId, segment);
export const tellEnded = (recordingId: string) => tell(endListeners, recordingId);

function tell<Told extends readonly unknown[]>(listeners: ReadonlySet<(...told: Told) => void>, ...told: Told) {
  for (const listener of listeners) {
    try {
      listener(...told);
    } catch (error) {
      console.error("[buffer] a recording's listener failed", error);
    }
  }
}
