import { useState } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { HighlightSpan, NotAClip } from '../../../../shared/highlights/not-a-clip.ts';
import type { VodId } from '../../../../shared/links/vod-ids.ts';
import { isSameMoment, nextShown } from '../../highlights/found-list.ts';
import type { usePassedOver } from '../../highlights/note/use-passed-over.ts';
import type { useClipping } from './use-clipping.ts';
import type { Found } from './use-found.ts';
import type { HighlightReview } from './use-review.ts';

type Said = 'undo' | Pick<NotAClip, 'reason' | 'comment'>;

interface PassingOver {
  readonly vodId: VodId;
  readonly found: Found | null;
  readonly passedOver: ReturnType<typeof usePassedOver>;
  readonly review: HighlightReview;
  readonly clipping: ReturnType<typeof useClipping>;
}

/** What was passed over last, as long as its note shows. */
interface PassedNote {
  readonly highlight: Highlight;
  readonly fromPanel: boolean;
  readonly thanked: boolean;
}

function tell(vodId: VodId, { start, end }: HighlightSpan, said: Said) {
  strovia
    .highlightNotAClip(vodId, { start, end }, said)
    .catch((error) => console.warn("[highlights] Not a clip couldn't be told", error));
}

/** Hides highlights that are none, and tells the service why. */
export function usePassingOver({ vodId, found, passedOver, review, clipping }: PassingOver) {
  const [latest, setNote] = useState<PassedNote | null>(null);
  const note = found && latest;

  function pass(highlight: Highlight, fromPanel: boolean) {
    if (!found) return;
    const { list } = found;
    passedOver.pass(highlight.time);
    tell(vodId, highlight, { reason: null, comment: null });
    setNote({ highlight, fromPanel, thanked: false });
    clipping.settle();
    if (!fromPanel) return;
    const next = nextShown(list, highlight, 1) ?? nextShown(list, highlight, -1);
    if (next) review.open(next, 'passed');
    else review.close();
  }
  const putBack = (highlight: Highlight) => {
    passedOver.back(highlight.time);
    tell(vodId, highlight, 'undo');
    if (note && isSameMoment(note.highlight.time, highlight.time)) setNote(null);
  };
  const undo = () => {
    if (!note) return;
    putBack(note.highlight);
    const again = found?.list.all.find(({ time }) => isSameMoment(time, note.highlight.time));
    if (note.fromPanel && again) review.reopen(again);
  };
  return {
    note,
    pass,
    putBack,
    /** Also for whoever has no mouse at hand; not once the user was thanked. */
    undo: note && !note.thanked ? undo : null,
    closeNote: () => setNote(null),
    say: (reason: NotAClip['reason'], comment: string | null) => {
      if (!note) return;
      tell(vodId, note.highlight, { reason, comment });
      if (reason !== 'other') setNote({ ...note, thanked: true });
    },
    send: (comment: string | null) => {
      if (!note) return;
      if (comment) tell(vodId, note.highlight, { reason: 'other', comment });
      setNote({ ...note, thanked: true });
    },
  };
}
