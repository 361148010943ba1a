import './stage-notes.css';
import { explainFailure } from '../../../../shared/words/failure.ts';
import { useStore } from '../../../stores/store.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { facecamMessages } from '../../facecams/facecam-messages.ts';
import { searchAgain, shownSearch, whyNotSearched } from '../../facecams/search-videos.ts';
import { useEngine } from '../engine.ts';
import { previewMessages } from '../preview-messages.ts';
import { BusyNote, FailedNote } from './stage-note.tsx';

/** A video that was searched before has its answer at once, and nobody needs to read of that. */
const SEARCH_SHOWN_AFTER_MS = 300;
/** Most measurements are done before anybody could read that they run. */
const LOUDNESS_SHOWN_AFTER_MS = 600;

/** Over the stage: what is still to be found out about the clip, or can't be. */
export const StageNotes = () => (
  <div className="sv-stage-notes">
    <FacecamNote />
    <LoudnessNote />
  </div>
);

function FacecamNote() {
  const t = useT();
  const editor = useEditor();
  const search = useEditorState(shownSearch);
  if (!search) return null;
  if (search.state === 'searching') {
    return <BusyNote text={t(facecamMessages.checkingFacecam)} after={SEARCH_SHOWN_AFTER_MS} />;
  }
  return <FailedNote text={whyNotSearched(t, search.reason)} hasHelp onTryAgain={() => searchAgain(editor)} />;
}

function LoudnessNote() {
  const t = useT();
  const { sound } = useEngine();
  const loudness = useStore(sound.loudness);
  if (loudness.state === 'measuring') {
    return <BusyNote text={t(previewMessages.measuringLoudness)} after={LOUDNESS_SHOWN_AFTER_MS} />;
  }
  if (loudness.state !== 'failed') return null;
  const text = explainFailure(t, t(previewMessages.loudnessNotMeasured), loudness.reason);
  return <FailedNote text={text} onTryAgain={sound.tryAgain} />;
}
