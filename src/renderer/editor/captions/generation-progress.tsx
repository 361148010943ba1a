import './generation-progress.css';
import { type CSSProperties, useEffect, useState } from 'react';
import { useToolsWhy } from '../../frame/tools-wait.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { useEditorState } from '../controller/editor-context.ts';
import { makeCaptionsMessages } from './make-captions-messages.ts';
import { NOTHING_SHOWN, showReport } from './shown-progress.ts';
import { timeLeft } from './time-left.ts';

const DONE_MS = 420;

/** How far the captions are, and when they will be there. */
export function GenerationProgress() {
  const t = useT();
  const progress = useEditorState(({ captionsProgress }) => captionsProgress);
  const busy = useEditorState(({ hearing }) => hearing !== null);
  const failed = useEditorState(({ captionsError }) => captionsError !== null);
  const [display, setDisplay] = useState(NOTHING_SHOWN);
  const next = showReport(display, { progress, busy, failed }, t(commonMessages.done));
  if (next !== display) setDisplay(next);
  const { shown, isDone } = next;
  useEffect(() => {
    if (!isDone) return;
    const timer = setTimeout(() => setDisplay(({ last }) => ({ last, shown: null, isDone: false })), DONE_MS);
    return () => clearTimeout(timer);
  }, [isDone]);
  const isHeldUp = busy && (shown?.stage === 'audio' || shown?.stage === 'loading');
  const why = useToolsWhy(t, isHeldUp, ['ffmpeg', 'whisper']);
  if (!shown) return null;

  const { label, stage, estimated, indeterminate } = shown;
  // A download's label has a figure of its own.
  const saysAll = indeterminate || stage === 'model';
  const rounded = Math.round(shown.percent);
  const percent = estimated ? t(makeCaptionsMessages.captionEstimatedPercent, { percent: rounded }) : `${rounded}%`;
  return (
    <div className="sv-captions-progress">
      <p>
        <span aria-live="polite">{label}</span>
        {!saysAll && <b aria-hidden>{percent}</b>}
      </p>
      <div
        role="progressbar"
        className="sv-bar"
        aria-label={t(makeCaptionsMessages.captionGenerationProgress)}
        aria-valuenow={indeterminate ? undefined : rounded}
        aria-valuetext={saysAll ? label : percent}
        data-busy={busy || undefined}
        data-waiting={indeterminate}
        style={{ '--done': `${shown.percent}%` } as CSSProperties}
      />
      {timeLeft(t, shown).map((text) => (
        <small key={text}>{text}</small>
      ))}
      {why && <small>{why.text}</small>}
    </div>
  );
}
