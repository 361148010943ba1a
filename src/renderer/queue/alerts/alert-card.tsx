import './alert-card.css';
import { type ReactNode, useRef, useState } from 'react';
import { toldApart } from '../../../shared/accounts/groups.ts';
import type { QueueDocument } from '../../../shared/queue/queue-document.ts';
import { OUTPUT_SIZE } from '../../../shared/render/output.ts';
import type { RenderAlert } from '../../frame/alert-store.ts';
import { formatBytes, formatSeconds } from '../../frame/display-formats.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { Icon } from '../../widgets/icon.tsx';
import { ProgressBar } from '../../widgets/progress-bar.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { GetHelp } from '../../words/get-help.tsx';
import { type PageTranslator, useT } from '../../words/use-t.ts';
import { partlySaved } from '../partly-saved.ts';
import { queueMessages } from '../queue-messages.ts';
import { whyFailed } from '../why-failed.ts';
import { renderAlertMessages } from './render-alert-messages.ts';
import { NEVER_QUEUED, type RenderStatus, renderStatus } from './render-status.ts';
import { swipe } from './swipe.ts';
import { useAlertLife } from './use-alert-life.ts';

interface AlertCardProps {
  alert: RenderAlert;
  queue: QueueDocument | null;
  now: number;
}

/** How one render gets on, and at last its files; nothing while it is away. */
export function AlertCard({ alert, queue, now }: AlertCardProps) {
  const t = useT();
  const placeOf = usePlaces();
  const card = useRef<HTMLElement>(null);
  const [isHovered, setIsHovered] = useState(false);
  const [hasKeyboard, setHasKeyboard] = useState(false);
  const status = alert.problem === null ? renderStatus(alert.jobIds, queue, now) : NEVER_QUEUED;
  const { state, dismiss, slideAway } = useAlertLife({ alert, status, card, isHeld: isHovered || hasKeyboard });
  if (alert.away || state === 'gone') return null;

  const isPending = state === 'pending';
  const close = t(isPending ? renderAlertMessages.toQueue : commonMessages.close);
  const placed = status.files.map(({ groupId, path }) => ({ place: placeOf(groupId), path }));
  const partly = state === 'failed' ? partlySaved(placed, t) : null;
  const why = [partly?.missing, state === 'failed' && whyFailed(status, t)].filter(Boolean).join('. ');
  const sentence = alert.problem ?? why;
  const line = sentence || lineOf(alert, status, state, placeOf);
  const isWaiting = alert.waiting !== null || status.stage === 'waiting';
  const title = partly?.title ?? headline(isWaiting ? { ...status, stage: 'waiting' } : status, state, t);
  const left =
    isPending &&
    status.left !== null &&
    t(queueMessages.durationRemaining, { duration: formatSeconds(status.left, t) });
  return (
    <article
      ref={card}
      className="sv-alert"
      data-state={state}
      aria-label={alert.title}
      onPointerEnter={() => setIsHovered(true)}
      onPointerLeave={() => setIsHovered(false)}
      onFocus={({ target }) => setHasKeyboard(target.matches(':focus-visible'))}
      onBlur={() => setHasKeyboard(false)}
      onPointerDown={(press) => swipe(press, dismiss)}
    >
      <Cover alert={alert} mark={isPending ? null : state === 'done' ? 'i-check' : 'i-x'} />
      <div>
        <header>
          <b aria-hidden="true">{title}</b>
          {/* Read out as a render changes its state, and not with each percent. */}
          <span className="sv-hidden" aria-live="polite">
            {isPending && !isWaiting ? t(queueMessages.rendering) : title}
          </span>
          <button
            type="button"
            className="btn sv-quiet sv-icon sv-small"
            aria-label={close}
            title={isPending ? close : undefined}
            onClick={() => dismiss()}
          >
            <Icon name="i-close" />
          </button>
        </header>
        <p
          className="sv-note"
          title={sentence ? undefined : [line, left].filter(Boolean).join(' · ')}
          data-whole={sentence ? '' : undefined}
        >
          <span>{line}</span>
          {left && <span>{line ? ` · ${left}` : left}</span>}
        </p>
        {alert.lacks.map((lack) => (
          <p key={lack} className="sv-problem" title={lack} data-whole={isPending ? undefined : ''}>
            <span>{lack}</span>
          </p>
        ))}
        <footer>
          {isPending && <Pending alert={alert} percent={status.percent} onCancel={() => slideAway()} />}
          {state === 'failed' && (
            <>
              {status.failed.length > 0 && (
                <button
                  type="button"
                  className="btn sv-small"
                  onClick={() => {
                    for (const id of status.failed) void strovia.retryRender(id);
                  }}
                >
                  {t(commonMessages.tryAgain)}
                </button>
              )}
              <GetHelp />
            </>
          )}
          {(state === 'done' || partly) && <Saved status={status} placeOf={placeOf} />}
        </footer>
      </div>
    </article>
  );
}

type PlaceOf = (groupId: string | null) => string;

/** Names where a file goes. */
function usePlaces(): PlaceOf {
  const t = useT();
  const accounts = useAccounts();
  return (groupId) => (accounts && groupId && toldApart(accounts, groupId)) || t(queueMessages.defaultFolder);
}

function headline({ stage, percent, size }: RenderStatus, state: RenderStatus['state'], t: PageTranslator): string {
  if (state === 'failed') return t(queueMessages.renderFailed);
  if (state === 'done') {
    if (size === 0) return t(renderAlertMessages.saved);
    return t(renderAlertMessages.savedSize, { size: formatBytes(size, t.language) });
  }
  return stage === 'waiting' ? t(queueMessages.waiting) : t(renderAlertMessages.rendering, { percent });
}

/** What the render is about just now: where its files go, its own name, or that of its first file. */
function lineOf(
  { title, waiting }: RenderAlert,
  { files }: RenderStatus,
  state: RenderStatus['state'],
  placeOf: PlaceOf,
) {
  if (waiting) return waiting.text;
  if (state === 'failed') return title;
  if (state === 'done') return files.find(({ path }) => path)?.name ?? title;
  return [...new Set(files.map(({ groupId }) => placeOf(groupId)))].join(', ');
}

function Cover({ alert: { cover, aspect }, mark }: { alert: RenderAlert; mark: string | null }) {
  const { width, height } = OUTPUT_SIZE[aspect];
  const [isGone, setIsGone] = useState(false);
  return (
    <div className="sv-cover" style={{ aspectRatio: `${width} / ${height}` }}>
      {cover && !isGone && <img src={cover} alt="" onError={() => setIsGone(true)} />}
      {mark && (
        <span>
          <Icon name={mark} />
        </span>
      )}
    </div>
  );
}

interface PendingProps {
  alert: RenderAlert;
  percent: number;
  onCancel: () => void;
}

function Pending({ alert: { jobIds, title, waiting }, percent, onCancel }: PendingProps) {
  const t = useT();
  return (
    <>
      <ProgressBar name={t(queueMessages.renderingNamed, { name: title })} percent={percent} />
      <button
        type="button"
        className="btn sv-small"
        disabled={jobIds === null && !waiting}
        onClick={() => {
          waiting?.giveUp();
          for (const id of jobIds ?? []) void strovia.cancelRender(id);
          onCancel();
        }}
      >
        {t(commonMessages.cancel)}
      </button>
    </>
  );
}

function Saved({ status, placeOf }: { status: RenderStatus; placeOf: PlaceOf }) {
  const t = useT();
  const written = status.files.flatMap(({ path, ...file }) => (path ? [{ ...file, path }] : []));
  const [first, ...others] = written;
  const button = ({ key, path, name, groupId }: (typeof written)[number]): ReactNode => {
    const place = others.length > 0 ? placeOf(groupId) : null;
    return (
      <button
        key={key}
        type="button"
        className="btn sv-small"
        title={name}
        aria-label={place ? t(renderAlertMessages.showFileOf, { name: place }) : undefined}
        onClick={() => strovia.showFile(path)}
      >
        <Icon name="i-folder" />
        <span>{place ?? t(commonMessages.show)}</span>
      </button>
    );
  };
  return (
    <>
      {written.map(button)}
      <button
        type="button"
        className="btn sv-small"
        disabled={!first}
        onClick={() => first && strovia.openFile(first.path)}
      >
        <Icon name="i-play" />
        {t(renderAlertMessages.play)}
      </button>
    </>
  );
}
