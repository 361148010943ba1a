/*
 * Turns the state of the engine's loudness store into an alert with a retry button, a spinner with
 * a text, or nothing. The hooks all run before the first return, because React needs them in the
 * same order on each render, whichever state the store is in.
 */
import './loudness-note.css';
import { explainFailure } from '../../../../shared/words/failure.ts';
import { useTakingLong, useToolsWhy } from '../../../frame/tools-wait.ts';
import { useStore } from '../../../stores/store.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { GetHelp } from '../../../words/get-help.tsx';
import { useT } from '../../../words/use-t.ts';
import { useEngine } from '../engine.ts';
import { previewMessages } from '../preview-messages.ts';

/** Most measurements are done before anybody could read that they run. */
const SHOWN_AFTER_MS = 600;

/** Over the stage: that the sound is still to be brought to its loudness, or can't be. */
export function LoudnessNote() {
  const t = useT();
  const { sound } = useEngine();
  const loudness = useStore(sound.loudness);
  const isMeasuring = loudness.state === 'measuring';
  const isLong = useTakingLong(isMeasuring, SHOWN_AFTER_MS);
  const why = useToolsWhy(t, isMeasuring, ['ffmpeg']);
  // A failure is told at once: the delay below holds back only the note about a measurement that
  // still runs.
  if (loudness.state === 'failed') {
    return (
      <div className="sv-stage-note sv-card" role="alert">
        <span>{explainFailure(t, t(previewMessages.loudnessNotMeasured), loudness.reason)}</span>
        <button type="button" className="btn sv-small" onClick={sound.tryAgain}>
          {t(commonMessages.tryAgain)}
        </button>
      </div>
    );
  }
  // This also covers the states that are neither failed nor measuring, as the wait is counted for
  // measuring alone.
  if (!isLong) return null;
  return (
    <div className="sv-stage-note sv-card sv-status" role="status">
      <i className="sv-spinner" />
      <span>{why?.text ?? t(previewMessages.measuringLoudness)}</span>
      {why?.stopped && <GetHelp />}
    </div>
  );
}
