import type { VodPreviews } from '../../../../shared/vods/vod-info.ts';
import { useClips } from '../../../stores/clips-mirror.ts';
import { useStore } from '../../../stores/store.ts';
import { useT } from '../../../words/use-t.ts';
import { viewerMessages } from '../../../words/viewer-messages.ts';
import { MomentsList } from './moments-list.tsx';
import { shownMoments, titleOf, type VodMoment } from './vod-moment.ts';
import type { VodMoments } from './vod-moments.ts';

interface MomentsPanelProps {
  vodMoments: VodMoments;
  previews: VodPreviews | null;
  selected: number | null;
  onSelect: (id: number) => void;
  onGo: (moment: VodMoment) => void;
  onRemove: (id: number) => void;
  onSave: () => void;
}

/** What the user has marked, with the button that makes clips of it. It is there as soon as there is anything to show. */
export function MomentsPanel({ vodMoments, onSave, ...list }: MomentsPanelProps) {
  const t = useT();
  const clips = useClips()?.clips ?? null;
  const moments = useStore(vodMoments.moments);
  const batch = useStore(vodMoments.batch);
  const shown = shownMoments(moments, clips);
  const marks = moments.filter(({ clipId }) => !clipId);
  if (!shown.length && !batch) return null;
  const setTitle = ({ id, clipId }: VodMoment, title: string) => {
    if (!clipId) vodMoments.change(id, { title: title.trim() ? title : '' });
    else strovia.setClipNote([clipId], title).catch((error) => console.error('[vod] a title was not kept', error));
  };
  return (
    <aside className="sv-card">
      <h2>
        {t(viewerMessages.yourClips)} <span>{shown.length}</span>
      </h2>
      <MomentsList
        {...list}
        moments={shown}
        batch={batch}
        titleOf={(moment) => titleOf(moment, clips)}
        onTitle={setTitle}
      />
      {(marks.length > 0 || batch) && (
        <button type="button" className="btn sv-main" disabled={batch !== null} onClick={onSave}>
          {batch ? t(viewerMessages.saving) : t(viewerMessages.saveMoments, { count: marks.length })}
        </button>
      )}
    </aside>
  );
}
