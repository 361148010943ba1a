/*
 * Asks for a link, opens it and shows how far that has come. LinkDialog owns the typed text,
 * useOpening runs one opening at a time, and Waiting shows the current step. A result with a hash
 * leads to another screen, and one with a problem is shown under the field. Closing the dialog
 * unmounts the hook, which aborts the opening through its signal.
 */
import './link-dialog.css';
import { type CSSProperties, type FormEvent, useEffect, useId, useRef, useState } from 'react';
import type { Message } from '../../../shared/words/message.ts';
import { goWhenReady } from '../../frame/routes/shown-hash.ts';
import { useToolsWhy } from '../../frame/tools-wait.ts';
import { Modal } from '../../widgets/modal.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { GetHelp } from '../../words/get-help.tsx';
import { useT } from '../../words/use-t.ts';
import { linkPanelMessages } from './link-panel-messages.ts';
import { type LinkStep, openLink } from './open-link.ts';

/**
 * The Record type makes the compiler ask for a text whenever LinkStep gains a step.
 */
const STEPS: Record<LinkStep, Message> = {
  'looking-up': linkPanelMessages.lookingUp,
  downloading: linkPanelMessages.downloading,
  reading: commonMessages.gettingVideoReady,
};

interface LinkDialogProps {
  /** What is in the field; it is opened without a further press. */
  link: string;
  onClose: () => void;
}

/** Takes a link, and waits with the user until what it leads to is there. Closing it calls everything off. */
export function LinkDialog({ link, onClose }: LinkDialogProps) {
  const t = useT();
  // The submit button stands in the footer, outside the form element, and is tied to it by this
  // id.
  const form = useId();
  const [typed, setTyped] = useState(link);
  const { step, problem, open, clearProblem } = useOpening();
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is opened once
  useEffect(() => {
    // An empty link starts nothing: the dialog then waits for the user to type one.
    if (link) void open(link);
  }, []);
  const submit = (event: FormEvent) => {
    // Otherwise the browser would submit the form itself and load the page anew.
    event.preventDefault();
    void open(typed);
  };
  return (
    <Modal
      title={t(linkPanelMessages.pasteLink)}
      subtitle={t(linkPanelMessages.whatLinks)}
      className="sv-link-dialog"
      onClose={onClose}
      footer={
        <>
          <button type="button" className="btn sv-quiet" onClick={onClose}>
            {t(commonMessages.cancel)}
          </button>
          <button type="submit" form={form} className="btn sv-main" disabled={step !== null || !typed.trim()}>
            {t(linkPanelMessages.loadClip)}
          </button>
        </>
      }
    >
      <form id={form} onSubmit={submit}>
        <input
          className="sv-field"
          data-autofocus
          dir="ltr"
          spellCheck={false}
          placeholder="https://"
          aria-label={t(linkPanelMessages.link)}
          aria-invalid={problem !== null}
          readOnly={step !== null}
          value={typed}
          onChange={({ target }) => {
            setTyped(target.value);
            // The problem was about the former text, so it goes with the first change.
            clearProblem();
          }}
        />
      </form>
      <div className="sv-link-state" role="status">
        {step && <Waiting step={step} />}
        {problem && <p className="sv-problem">{problem}</p>}
      </div>
    </Modal>
  );
}

function Waiting({ step }: { step: LinkStep }) {
  const t = useT();
  // Reading needs ffmpeg alone, the steps before it yt-dlp too. A reason from here takes the place
  // of the step's own text.
  const why = useToolsWhy(t, true, step === 'reading' ? ['ffmpeg'] : ['yt-dlp', 'ffmpeg']);
  const [percent, setPercent] = useState(0);
  // Waiting stays mounted from one step to the next, so it already listens before the download
  // starts. What onLinkProgress returns serves as the effect's cleanup. At 42.6 percent the bar is
  // drawn to 42.6 while screen readers are told 43.
  useEffect(() => strovia.onLinkProgress(setPercent), []);
  return (
    <>
      <p className="sv-note">
        <span className="sv-spinner" /> {why?.text ?? t(STEPS[step])} {why?.stopped && <GetHelp />}
      </p>
      {step === 'downloading' && (
        <div
          role="progressbar"
          className="sv-bar"
          aria-label={t(linkPanelMessages.downloading)}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={Math.round(percent)}
          style={{ '--done': `${percent}%` } as CSSProperties}
        />
      )}
    </>
  );
}

function useOpening() {
  const t = useT();
  const [step, setStep] = useState<LinkStep | null>(null);
  const [problem, setProblem] = useState<string | null>(null);
  // Serves as both lock and handle for aborting. It is a ref because a second call within the same
  // render would still see the old state.
  const running = useRef<AbortController | null>(null);
  useEffect(() => () => running.current?.abort(), []);

  async function open(text: string) {
    // A further call is dropped, not queued, until the running one has ended.
    if (running.current) return;
    const opening = new AbortController();
    running.current = opening;
    const go = goWhenReady();
    setProblem(null);
    try {
      const opened = await openLink({ text, t, signal: opening.signal, onStep: setStep });
      // Aborted means that the dialog is gone, so its late answer must neither change the screen
      // nor set state.
      if (opening.signal.aborted) return;
      if ('hash' in opened) go(opened.hash);
      else setProblem(opened.problem);
    } catch (error) {
      // openLink throws when its signal is aborted; that is the user's own doing and no problem to
      // report.
      if (opening.signal.aborted) return;
      console.error('[links] a link was not opened', error);
      setProblem(t(commonMessages.clipNotOpened));
    }
    // Reached after success and failure alike, so the user can try again. The aborted paths skip
    // it, as nobody is left to try.
    running.current = null;
    setStep(null);
  }
  return { step, problem, open, clearProblem: () => setProblem(null) };
}
