import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { formatPosition } from '../../../frame/display-formats.ts';
import { useT } from '../../../words/use-t.ts';
import { LEVEL_NAMES } from '../level-name.tsx';

/** How good it is and where it begins. A rough list knows no levels. */
export function HighlightMeta({ highlight, rough }: { highlight: Highlight; rough: boolean }) {
  const t = useT();
  return (
    <span className="sv-note sv-hl-meta">
      {!rough && (
        <>
          <i data-level={highlight.level} />
          <span>{t(LEVEL_NAMES[highlight.level])}</span>
          <span aria-hidden>·</span>
        </>
      )}
      <span>{formatPosition(highlight.start)}</span>
    </span>
  );
}
