/*
 * Tells how many captions are written, with a bar below. 3 of 12 fill 25 percent, and a count of 0
 * is taken as 1 so that nothing is divided by it.
 */
import { useToolsWhy } from '../../../frame/tools-wait.ts';
import { ProgressBar } from '../../../widgets/progress-bar.tsx';
import { useT } from '../../../words/use-t.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { SearchLines } from './find-stage.tsx';
import { FIND_NEEDS } from './finding-words.ts';

/** The list shows, and its captions are still being written. */
export function CaptionsWritten({ done, count }: { done: number; count: number }) {
  const t = useT();
  // A reason from here takes the place of the count in the note.
  const tools = useToolsWhy(t, true, FIND_NEEDS);
  const title = t(highlightMessages.writingCaptions);
  return (
    <div className="sv-inset sv-search-note">
      <div role="status">
        <b>{title}</b>
        {!tools && ` · ${t(highlightMessages.captionsDone, { done, count })}`}
        <SearchLines tools={tools} lines={[]} />
      </div>
      <ProgressBar name={title} percent={(done / Math.max(1, count)) * 100} />
    </div>
  );
}
