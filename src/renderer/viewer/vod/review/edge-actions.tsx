import { useT } from '../../../words/use-t.ts';
import { reviewMessages } from './review-messages.ts';
import type { HighlightReview } from './use-review.ts';

const EDGES = [
  { edge: 'start', name: reviewMessages.startHere, hint: reviewMessages.startHereHint, key: 'I' },
  { edge: 'end', name: reviewMessages.endHere, hint: reviewMessages.endHereHint, key: 'O' },
] as const;

/** Set the ends of the open highlight at the playhead. */
export function EdgeActions({ review }: { review: HighlightReview }) {
  const t = useT();
  return EDGES.map(({ edge, name, hint, key }) => (
    <button
      key={edge}
      type="button"
      className="btn"
      title={t(hint)}
      disabled={!review.opened?.movable}
      onClick={() => review.setEdge(edge)}
    >
      {t(name)} <kbd>{key}</kbd>
    </button>
  ));
}
