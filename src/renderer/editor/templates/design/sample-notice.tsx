import './sample-notice.css';
import { explainFailure } from '../../../../shared/words/failure.ts';
import { useToolsWhy } from '../../../frame/tools-wait.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { GetHelp } from '../../../words/get-help.tsx';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { templateEditorMessages } from './template-editor-messages.ts';

/** Stands in for the workspace while a new template has no video yet. */
export function SampleNotice() {
  const t = useT();
  const { designOnSample, giveUpSample } = useEditor();
  const awaited = useEditorState(({ awaitedSample }) => awaitedSample);
  const why = useToolsWhy(t, awaited !== null && awaited.failure === undefined, ['ffmpeg', 'yt-dlp']);
  if (!awaited) return null;

  const { failure, ...wish } = awaited;
  if (failure === undefined) {
    return (
      <div className="sv-sample-notice" role="status">
        <span className="sv-spinner" />
        {t(templateEditorMessages.gettingSample)}
        {why && <span className="sv-note">{why.text}</span>}
      </div>
    );
  }
  const failed = t(templateEditorMessages.sampleFailed);
  return (
    <div className="sv-sample-notice" role="alert">
      <p>{failure ? explainFailure(t, failed, failure) : failed}</p>
      <span>
        <button type="button" className="btn sv-main" onClick={() => designOnSample(wish)}>
          {t(commonMessages.tryAgain)}
        </button>
        <button type="button" className="btn" onClick={giveUpSample}>
          {t(commonMessages.cancel)}
        </button>
        <GetHelp />
      </span>
    </div>
  );
}
