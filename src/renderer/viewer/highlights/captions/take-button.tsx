/*
 * Shows which take of a caption stands and asks for the next one in a circle, with the pick itself
 * kept by the caller.
 */
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { highlightMessages } from '../highlight-messages.ts';
import type { CaptionHandle } from './caption-handle.ts';

/** Shows the next take of a caption; after the last the first again. */
export function TakeButton({ caption: { pick, takes, onPick } }: { caption: CaptionHandle }) {
  const t = useT();
  // One take leaves nothing to turn to. Takes count from 0 but are shown from 1: pick 2 of 3 reads
  // 3/3, and a press asks for (2 + 1) % 3 = 0.
  if (takes < 2) return null;
  const name = t(highlightMessages.captionTake, { n: pick + 1, count: takes });
  return (
    <button
      type="button"
      className="btn sv-quiet sv-small sv-take"
      title={name}
      aria-label={name}
      onClick={() => onPick((pick + 1) % takes)}
    >
      {pick + 1}/{takes}
      <Icon name="i-chev-r" />
    </button>
  );
}
