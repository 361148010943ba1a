/*
 * Explains a pointed-at highlight beside its picture: its level with the reason for it, and
 * whether it has been added. Each part stands on its own, so a taken highlight of a rough list
 * shows only that it was added.
 */
import type { Highlight, HighlightLevel } from '../../../../shared/highlights/highlight.ts';
import type { Message } from '../../../../shared/words/message.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { LevelName } from '../level-name.tsx';
import { SideTip } from '../side-tip.tsx';

/**
 * Keyed by every level, so a new level without a reason fails the type check.
 */
const LEVEL_WHY: Readonly<Record<HighlightLevel, Message>> = {
  'very-likely': highlightMessages.veryLikelyWhy,
  likely: highlightMessages.likelyWhy,
  maybe: highlightMessages.maybeWhy,
};

interface LevelTipProps {
  anchor: HTMLElement;
  highlight: Highlight;
  rough: boolean;
  taken: boolean;
}

/** Why it is in the list. */
export function LevelTip({ anchor, highlight: { level }, rough, taken }: LevelTipProps) {
  const t = useT();
  // Neither part would be shown then, and the tip would be an empty box.
  if (rough && !taken) return null;
  return (
    <SideTip anchor={anchor}>
      {!rough && (
        <>
          <LevelName level={level} />
          <p className="sv-note">{t(LEVEL_WHY[level])}</p>
        </>
      )}
      {taken && (
        <p className="sv-hl-added">
          <Icon name="i-check" /> {t(highlightMessages.added)}
        </p>
      )}
    </SideTip>
  );
}
