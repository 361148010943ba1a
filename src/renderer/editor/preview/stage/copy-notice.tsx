import './copy-notice.css';
import { isVideoLayer } from '../../../../shared/project/overlay.ts';
import { overlaysAt } from '../../../../shared/project/queries.ts';
import { isUnder } from '../../../../shared/project/time.ts';
import { explainFailure } from '../../../../shared/words/failure.ts';
import { useToolsWhy } from '../../../frame/tools-wait.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { GetHelp } from '../../../words/get-help.tsx';
import { useT } from '../../../words/use-t.ts';
import { useCopyProgress } from '../../controller/copies/copy-progress.ts';
import type { CopyState } from '../../controller/copies/preview-copies.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { copyMessages } from '../../files/copy-messages.ts';
import { COPY_TEXTS, copyKind } from '../../files/copy-texts.ts';
import { type Moment, useMoment } from '../engine.ts';

/** Over the picture: why something in it can't be seen or heard yet. */
export function CopyNotice() {
  const waiting = useMoment(fileInTheWay);
  if (!waiting) return null;
  const { id, kind, copy } = waiting;
  return (
    <div className="sv-copy-notice" onPointerDown={(press) => press.stopPropagation()}>
      {copy.state === 'making' ? <Making key={id} mediaId={id} kind={kind} /> : <Failed {...{ id, kind, copy }} />}
    </div>
  );
}

/** The first file under the playhead that is being readied, or can't be: pictures before sounds. */
function fileInTheWay({ project, time, clip, previewCopies }: Moment) {
  const layers = overlaysAt(project, time).filter(isVideoLayer);
  const sounds = [...project.music, ...project.sfx].filter((item) => isUnder(item, time));
  for (const item of [clip, ...layers, ...sounds]) {
    const media = project.media.find(({ id }) => id === item?.mediaId);
    const copy = media && previewCopies[media.id];
    if (copy) return { id: media.id, kind: copyKind(media.kind), copy };
  }
  return undefined;
}

interface FileProps {
  kind: keyof typeof COPY_TEXTS;
}

function Making({ mediaId, kind }: FileProps & { mediaId: string }) {
  const t = useT();
  const percent = useCopyProgress(mediaId);
  const why = useToolsWhy(t, true, ['ffmpeg']);
  const { making, percent: withPercent } = COPY_TEXTS[kind];
  const text =
    percent === null
      ? t(copyMessages.waitingForOtherCopy)
      : percent === undefined
        ? t(making)
        : t(withPercent, { percent });
  return (
    <div className="sv-card">
      <i className="sv-spinner" />
      <span>{why?.text ?? text}</span>
      {/* Nobody wants each percent read out. */}
      <span className="sv-hidden" role="status">
        {why?.text ?? (percent === null ? text : t(making))}
      </span>
      {why?.stopped && <GetHelp />}
    </div>
  );
}

function Failed({ id, kind, copy }: FileProps & { id: string; copy: Extract<CopyState, { state: 'failed' }> }) {
  const t = useT();
  const { retryCopy } = useEditor();
  return (
    <div className="sv-card" role="alert">
      <span>{explainFailure(t, t(COPY_TEXTS[kind].failed), copy.reason)}</span>
      <button type="button" className="btn sv-small" onClick={() => retryCopy(id)}>
        {t(commonMessages.tryAgain)}
      </button>
      <GetHelp />
    </div>
  );
}
