/*
 * Shares the clip length, the buffer statuses, the receipts and the act of clipping with the
 * Viewer through a React context. A press runs through clip, which fixes the moment, marks the
 * streamers as being saved, waits for the capture and passes the result to show. That ends in a
 * note, in the editor or in a receipt over one stream. Receipts and the picked length live in the
 * provider and go with it, while the marks sit in a store outside and outlast it.
 */
import { createContext, type ReactNode, useContext, useState } from 'react';
import type { BufferStatus } from '../../../../shared/live/buffer-status.ts';
import type { CaptureResult } from '../../../../shared/live/capture.ts';
import { explainFailure } from '../../../../shared/words/failure.ts';
import { goWhenReady } from '../../../frame/routes/shown-hash.ts';
import { tellAnywhere } from '../../../frame/toast-anywhere.tsx';
import { useSettings } from '../../../stores/settings-store.ts';
import { useStore } from '../../../stores/store.ts';
import { useT } from '../../../words/use-t.ts';
import { captureText } from '../../clipping/capture-text.ts';
import type { ClipReceiptInfo } from '../../clipping/clip-receipt.tsx';
import { openInEditor } from '../../clipping/open-in-editor.ts';
import { showAction } from '../../clipping/show-action.ts';
import { viewerMessages } from '../../viewer-messages.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { foremost, openStreams, streamerOf } from '../streams/open-streams.ts';
import { beingSaved } from './being-saved.ts';
import { clipMessages } from './clip-messages.ts';
import { type Moment, playbackOf, takeMoment } from './take-moment.ts';
import { useBufferStatus } from './use-buffer-status.ts';
import { type Block, whatBlocks } from './what-blocks.ts';

interface Clipping {
  seconds: number;
  setSeconds: (seconds: number) => void;
  /** What keeps these streams from being clipped. */
  blockOf: (streams: readonly LiveStream[]) => Block | null;
  statusOf: (stream: LiveStream) => BufferStatus | undefined;
  clip: (streams: readonly LiveStream[]) => Promise<void>;
  /** On the last clip that shows over this stream. */
  receiptOver: (stream: LiveStream) => ClipReceiptInfo | undefined;
  closeReceipt: (stream: LiveStream) => void;
}

/**
 * Null is what useClipping finds when no ClippingProvider stands above the caller, and it turns
 * that into an error.
 */
const Context = createContext<Clipping | null>(null);

export function useClipping(): Clipping {
  const clipping = useContext(Context);
  if (!clipping) throw new Error('clipping is used outside the Viewer');
  return clipping;
}

const idsOf = (streams: readonly LiveStream[]) => streams.map(({ streamerId }) => streamerId);

/** Clips of the open streams, for everything in the Viewer that has to do with them. */
export function ClippingProvider({ children }: { children: ReactNode }) {
  const t = useT();
  const [settings] = useSettings();
  const [picked, setSeconds] = useState<number | null>(null);
  const saving = useStore(beingSaved);
  // Each goes with its stream: one that is opened again has none.
  const [receipts, setReceipts] = useState<ReadonlyMap<LiveStream, ClipReceiptInfo>>(new Map());
  const statuses = useBufferStatus();
  // Until a length is picked here, the one from the settings holds and follows their changes; 30
  // bridges the time before the settings are there.
  const seconds = picked ?? settings?.captureSeconds ?? 30;
  // Looked up by the session of this moment, so the status of a stream's earlier session isn't
  // taken for the present one. Undefined until a poll has answered for it.
  const statusOf = (stream: LiveStream) => statuses[stream.state.current().sessionId ?? ''];

  // Runs after the capture, when streams may have been closed or changed, so it reads the open
  // streams anew instead of using those of the press.
  const show = async (result: CaptureResult, { frames }: Moment, go: ReturnType<typeof goWhenReady>) => {
    if (!result.ok) {
      // Missing footage only calls for patience: it gets its own text and isn't marked as failed.
      const isFilling = result.reason === 'no-footage';
      const text = isFilling
        ? t(clipMessages.bufferFilling)
        : explainFailure(t, t(clipMessages.saveFailed), result.failure);
      tellAnywhere({ key: Date.now(), text, failed: !isFilling });
      return;
    }
    const streams = openStreams.current();
    const fileOf = (stream: LiveStream | undefined) =>
      result.files.find(({ sessionId }) => sessionId === stream?.state.current().sessionId);
    // The receipt goes over the foremost stream if that was clipped, else over the first open one
    // that was. It is undefined when none of the clipped sessions is open any more.
    const over = fileOf(foremost()) ? foremost() : streams.find(fileOf);
    // Without such a stream the first file still serves, so the editor can open although no
    // receipt has a place.
    const file = fileOf(over) ?? result.files[0];
    if (!file) return;
    // The default is evaluated at each call: the button on the receipt gets a fresh one when it is
    // pressed, while opening straight after the clip uses the one taken at the press on Clip.
    const open = async (to = goWhenReady()) => {
      const problem = await openInEditor(file, t, to);
      if (problem) tellAnywhere(problem);
    };
    if (settings?.afterClip === 'open-editor') return open(go);
    const name = streamerOf(over?.streamerId ?? '')?.name ?? '';
    const edit = {
      label: t(result.files.length > 1 ? clipMessages.editPovOf : viewerMessages.editClip, { name }),
      icon: 'i-timeline',
      run: () => void open(),
    };
    // Frames and clip ids follow the order of the files; a file without a frame or an id adds
    // nothing to the list, so the lists can be shorter than the number of POVs.
    const receipt: ClipReceiptInfo = {
      key: Date.now(),
      duration: captureText(result.seconds, t),
      povs: result.files.length,
      frames: result.files.flatMap(({ sessionId }) => frames[sessionId] ?? []),
      clipIds: result.files.flatMap(({ clipId }) => clipId ?? []),
      action: settings?.afterClip === 'show' ? showAction(result.path, t) : edit,
    };
    if (over) setReceipts((others) => new Map(others).set(over, receipt));
  };

  const closeReceipts = (streams: readonly LiveStream[]) =>
    setReceipts((all) => new Map([...all].filter(([over]) => !streams.includes(over))));

  const clip = async (streams: readonly LiveStream[]) => {
    // Must stay ahead of the first await, or the clip would end later than what the user saw.
    // Streams without a session drop out here, those without a playing time in takeMoment.
    const moment = takeMoment(streams.flatMap((stream) => playbackOf(stream) ?? []));
    const go = goWhenReady();
    // Adds to the store's current value, not to the one from the last render, because another clip
    // may have begun or ended since.
    beingSaved.emit([...beingSaved.current(), ...idsOf(streams)]);
    closeReceipts(streams);
    tellAnywhere(null);
    try {
      const { sessionIds, cuts } = moment;
      // Ids and cuts are in the same order, one pair for each stream. The single end is that of
      // the first stream; the others have their own in the cuts, as each has its own clock.
      await show(await strovia.capture(sessionIds, seconds, cuts[0]?.end ?? 0, cuts), moment, go);
    } catch (error) {
      console.error('[viewer] the clip failed', error);
      tellAnywhere({ key: Date.now(), text: t(clipMessages.saveFailed), failed: true });
    } finally {
      // Runs on success and failure alike, and after show, so the streams stay blocked until an
      // editor that opens by itself has been dealt with.
      beingSaved.emit(beingSaved.current().filter((id) => !idsOf(streams).includes(id)));
    }
  };

  const clipping: Clipping = {
    seconds,
    setSeconds,
    statusOf,
    // Times are read at the call, during rendering. Each answer of the status poll renders the
    // provider and its readers again, which keeps the result up to date while a stream plays.
    blockOf: (streams) =>
      whatBlocks({
        rollingBuffer: settings?.rollingBuffer ?? true,
        isSaving: idsOf(streams).some((id) => saving.includes(id)),
        seconds,
        streams: streams.map((stream) => ({ time: stream.time(), status: statusOf(stream) })),
      }),
    clip,
    receiptOver: (stream) => receipts.get(stream),
    closeReceipt: (stream) => closeReceipts([stream]),
  };
  return <Context value={clipping}>{children}</Context>;
}
