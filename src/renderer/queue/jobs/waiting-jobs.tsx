import './waiting-jobs.css';
import { type KeyboardEvent, useRef, useState } from 'react';
import type { QueueJob } from '../../../shared/queue/queue-document.ts';
import { waitingEtas } from '../../../shared/queue/time-left.ts';
import type { RenderAlert } from '../../frame/alert-store.ts';
import { useFlip } from '../../frame/avatars/use-flip.ts';
import { formatClock, formatSeconds } from '../../frame/display-formats.ts';
import { type DragItem, type DropPoint, pressToDrag, useDropTarget } from '../../widgets/drag.ts';
import { Icon } from '../../widgets/icon.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { useLiveQueue } from '../live-queue.tsx';
import { queueMessages } from '../queue-messages.ts';
import { useJobAccounts } from './destinations.ts';
import { type DropPlace, dropIndex } from './drop-place.ts';
import { JobAvatar } from './job-avatar.tsx';
import { DestinationTag, JobName, Platforms, RowButton } from './job-parts.tsx';
import { UnfinishedClip } from './unfinished-clip.tsx';

interface WaitingJobsProps {
  /** In the order in which they will start. */
  jobs: readonly QueueJob[];
  /** Renders that come after them, once their clips are finished. */
  unfinished: readonly RenderAlert[];
  onOpen: (id: string) => void;
}

/** Jobs that can be put in another order: nothing moves here before the queue itself has changed. */
export function WaitingJobs({ jobs, unfinished, onOpen }: WaitingJobsProps) {
  const list = useRef<HTMLUListElement>(null);
  const [dragged, setDragged] = useState<string | null>(null);
  const [place, setPlace] = useState<DropPlace | null>(null);
  useFlip(list, true);
  useDropTarget(list, {
    over: (item, at) => {
      const next = placeAt(item, at);
      setPlace((now) => (now?.over === next?.over && now?.before === next?.before ? now : next));
      return next !== null;
    },
    leave: () => setPlace(null),
    drop: (item, at) => {
      const landed = placeAt(item, at);
      const order = jobs.map(({ id }) => id);
      const index = landed && dropIndex(order, item.id, landed);
      if (index !== null) void strovia.moveRender(item.id, index);
    },
  });
  return (
    <ul ref={list} className="sv-card sv-jobs sv-waiting-jobs">
      {jobs.map((job, index) => (
        <WaitingJob
          key={job.id}
          job={job}
          isDragged={dragged === job.id}
          drop={place?.over === job.id ? (place.before ? 'before' : 'after') : undefined}
          onDrag={setDragged}
          onStep={(step) => {
            const next = index + step;
            if (next >= 0 && next < jobs.length) void strovia.moveRender(job.id, next);
          }}
          onOpen={() => onOpen(job.id)}
        />
      ))}
      {unfinished.map((render) => (
        <UnfinishedClip key={render.id} render={render} />
      ))}
    </ul>
  );
}

/** None over a row's own place, and for what is no job. */
function placeAt({ kind, id }: DragItem, { under, y }: DropPoint): DropPlace | null {
  const row = kind === 'render' ? under.closest<HTMLElement>('[data-flip]') : null;
  const over = row?.dataset.flip;
  if (!row || !over || over === id) return null;
  const { top, height } = row.getBoundingClientRect();
  return { over, before: y < top + height / 2 };
}

interface WaitingJobProps {
  job: QueueJob;
  isDragged: boolean;
  /** The side of this row on which the dragged one would come to stand. */
  drop: 'before' | 'after' | undefined;
  onDrag: (id: string | null) => void;
  onStep: (step: 1 | -1) => void;
  onOpen: () => void;
}

const STEPS: Readonly<Record<string, 1 | -1>> = { ArrowUp: -1, ArrowDown: 1 };

function WaitingJob({ job, isDragged, drop, onDrag, onStep, onOpen }: WaitingJobProps) {
  const t = useT();
  const { streamer, labels, platforms } = useJobAccounts(job);
  const row = useRef<HTMLLIElement>(null);

  const onKeyDown = (event: KeyboardEvent) => {
    const step = STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    event.stopPropagation();
    onStep(step);
  };

  return (
    <li
      ref={row}
      className="sv-job sv-waiting-job"
      data-flip={job.id}
      data-dragged={isDragged || undefined}
      data-drop={drop}
    >
      <button
        type="button"
        className="btn sv-quiet sv-icon sv-small sv-grip"
        aria-label={t(queueMessages.reorder, { name: job.title })}
        title={t(queueMessages.dragArrows)}
        onPointerDown={(event) =>
          pressToDrag(event, {
            item: { kind: 'render', id: job.id },
            copy: row.current,
            onStart: () => onDrag(job.id),
            onEnd: () => onDrag(null),
          })
        }
        onKeyDown={onKeyDown}
      >
        <Icon name="q-dots" />
      </button>
      <JobAvatar title={job.title} streamer={streamer} />
      <JobName job={job} streamer={streamer} about={formatClock(job.duration)} onOpen={onOpen} />
      <DestinationTag labels={labels} />
      <Platforms platforms={platforms} />
      <WaitTime id={job.id} />
      <RowButton icon="q-x" label={t(commonMessages.remove)} isDanger onClick={() => strovia.cancelRender(job.id)} />
    </li>
  );
}

function WaitTime({ id }: { id: string }) {
  const t = useT();
  const { queue, now } = useLiveQueue();
  const seconds = (queue && waitingEtas(queue, now).get(id)) ?? 0;
  return <span className="sv-wait">~{formatSeconds(seconds, t)}</span>;
}
