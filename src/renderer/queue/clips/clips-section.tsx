import './clips-section.css';
import { useRef, useState } from 'react';
import { clipStatus, shownCaptures } from '../../../shared/clips/clip-order.ts';
import type { ClipRecord } from '../../../shared/clips/clips-document.ts';
import { useClipsOnTheirWay } from '../../frame/alert-store.ts';
import { useClock } from '../../frame/use-clock.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { useClips } from '../../stores/clips-mirror.ts';
import { useQueueJobs } from '../../stores/queue-mirror.ts';
import { useTemplates } from '../../stores/templates-mirror.ts';
import { RemoveFacecamDialog } from '../../templates/remove-facecam-dialog.tsx';
import { templateOptions } from '../../templates/template-options.tsx';
import { Dropdown } from '../../widgets/dropdown.tsx';
import { Icon } from '../../widgets/icon.tsx';
import { useInSteps } from '../../widgets/in-steps.tsx';
import type { ToastNote } from '../../widgets/toast.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { RowButton } from '../jobs/job-parts.tsx';
import { queueMessages } from '../queue-messages.ts';
import { ClipRow } from './clip-row.tsx';
import { allPicked, NO_PICKS, type Picks, pickAll, pickClips, unpick } from './pick-clips.ts';
import { useApplyTemplate } from './use-apply-template.ts';

interface ClipsSectionProps {
  onOpen: (clipId: string) => void;
  /** What the screen's note says now. */
  note: ToastNote | null;
  /** Shows a note in place of the last one, or none. */
  tell: (note: ToastNote | null) => void;
}

/** The clips that the user has captured, the latest press first. Those of one press are linked. */
export function ClipsSection({ onOpen, note, tell }: ClipsSectionProps) {
  const t = useT();
  const now = useClock(20_000);
  const library = useClips();
  const queue = useQueueJobs();
  const onTheirWay = useClipsOnTheirWay();
  const accounts = useAccounts();
  const [picks, setPicks] = useState(NO_PICKS);
  const clips = (library ? shownCaptures(library) : []).flatMap((capture) => capture.clips);
  const order = clips.map(({ id }) => id);
  const picked = order.filter((id) => picks.ids.has(id));
  const areAllPicked = allPicked(picks, order);
  const { shown, end } = useInSteps(clips, 60);

  const removed = useRef<{ note: ToastNote; ids: readonly string[] }>(null);
  /** Undo brings back all that went while its note stood. */
  const remove = ({ id }: ClipRecord) => {
    const ids = [...(removed.current?.note === note ? removed.current.ids : []), id];
    const bringBack = () => {
      for (const id of ids) void strovia.restoreClip(id);
      tell(null);
    };
    void strovia.removeClip(id);
    const text = t(queueMessages.clipsRemoved, { count: ids.length });
    const next = { key: Date.now(), text, undo: bringBack };
    removed.current = { note: next, ids };
    tell(next);
  };

  return (
    <section className="sv-clips" aria-label={t(queueMessages.clips)}>
      <h2>
        {t(queueMessages.clips)} <span className="sv-tag">{clips.length}</span>
        {clips.length > 0 && (
          <button
            type="button"
            className="btn sv-small sv-quiet"
            onClick={() => setPicks(areAllPicked ? NO_PICKS : pickAll(picks, order))}
          >
            {t(areAllPicked ? commonMessages.unselectAll : commonMessages.selectAll)}
          </button>
        )}
      </h2>
      {picked.length > 0 && <BulkBar picked={picked} setPicks={setPicks} tell={tell} />}
      {clips.length > 0 ? (
        <ul className="sv-card sv-jobs">
          {shown.map((clip, place) => (
            <ClipRow
              key={clip.id}
              clip={clip}
              status={onTheirWay.includes(clip.projectId ?? '') ? 'rendering' : clipStatus(clip, queue)}
              streamer={accounts?.streamers.find(({ id }) => id === clip.streamerId) ?? null}
              now={now}
              isLinked={clip.captureId === shown[place - 1]?.captureId}
              isPicked={picks.ids.has(clip.id)}
              onPick={(isRange) => setPicks(pickClips(picks, order, clip.id, isRange))}
              onOpen={() => onOpen(clip.id)}
              onRemove={() => remove(clip)}
            />
          ))}
          {end && <li>{end}</li>}
        </ul>
      ) : (
        <p className="sv-card sv-note sv-clear">
          <Icon name="i-scissors" />
          {t(queueMessages.noClips)}
        </p>
      )}
    </section>
  );
}

interface BulkBarProps {
  picked: readonly string[];
  setPicks: (change: (picks: Picks) => Picks) => void;
  tell: (note: ToastNote) => void;
}

/** What can be done to all picked clips at once. */
function BulkBar({ picked, setPicks, tell }: BulkBarProps) {
  const t = useT();
  const templates = useTemplates()?.templates ?? [];
  const { question, isApplying, apply, answer } = useApplyTemplate(tell, (worn) =>
    setPicks((picks) => unpick(picks, worn)),
  );
  const label = t(queueMessages.applyTemplate);
  return (
    <div className="sv-bulk-bar">
      {isApplying && <span className="sv-spinner" />}
      <span className="sv-note" role="status">
        {t(isApplying ? queueMessages.applyingTemplate : queueMessages.selectedCount, { count: picked.length })}
      </span>
      <Dropdown
        label={label}
        placeholder={label}
        value={null}
        options={templateOptions(templates)}
        disabled={templates.length === 0 || isApplying}
        onChange={(id) => {
          const template = templates.find((each) => each.id === id);
          if (template) void apply(picked, template);
        }}
      />
      <RowButton icon="q-x" label={t(queueMessages.clearSelection)} onClick={() => setPicks(() => NO_PICKS)} />
      {question && (
        <RemoveFacecamDialog
          name={question.template.name}
          count={question.count}
          onCancel={() => answer(false)}
          onRemove={() => answer(true)}
        />
      )}
    </div>
  );
}
