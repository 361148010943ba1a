import { useT } from '../../../words/use-t.ts';
import { highlightMessages } from '../highlight-messages.ts';

/** Stands for words that are still being written. Whoever can't wait presses it and writes their own. */
export function WritingLines({ lines, onPress }: { lines: 2 | 3; onPress: () => void }) {
  const t = useT();
  const name = t(highlightMessages.writingCaption);
  return (
    <button type="button" className="sv-writing" aria-busy="true" aria-label={name} title={name} onClick={onPress}>
      {['a', 'b', 'c'].slice(0, lines).map((line) => (
        <i key={line} />
      ))}
    </button>
  );
}
