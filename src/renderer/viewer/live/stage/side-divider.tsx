/*
 * A separator that changes the session's `side` by dragging or by the arrow keys. Both ways end in
 * `set`, which clamps the share and saves it; the new position then comes back through the props.
 * Its parent has to be the stage, since the pointer is measured against that box.
 */
import { clamp } from '../../../../shared/clamp.ts';
import { useT } from '../../../words/use-t.ts';
import { changeSession, SIDE_RANGE } from '../session/session.ts';
import { sideShare } from './arrange.ts';
import { stageMessages } from './stage-messages.ts';

const KEY_STEP = 0.02;

interface SideDividerProps {
  /** The side streams' share of the stage's width. */
  side: number;
  /**
   * The middle of the gap, in pixels from the stage's left edge.
   */
  left: number;
}

/** Makes the streams beside the big one larger or smaller. */
export function SideDivider({ side, left }: SideDividerProps) {
  const t = useT();
  const set = (share: number) => changeSession({ side: clamp(share, ...SIDE_RANGE) });
  return (
    // biome-ignore lint/a11y/useSemanticElements: a line cannot be dragged
    <div
      role="separator"
      tabIndex={0}
      className="sv-side-divider"
      title={t(stageMessages.dragResizeSide)}
      aria-label={t(stageMessages.resizeSide)}
      aria-orientation="vertical"
      aria-valuemin={SIDE_RANGE[0] * 100}
      aria-valuemax={SIDE_RANGE[1] * 100}
      aria-valuenow={Math.round(side * 100)}
      style={{ left }}
      onKeyDown={({ key }) => {
        // The side streams are on the right, so moving left makes them larger: 0.24 becomes 0.26.
        // Other keys give undefined and do nothing.
        const step = { ArrowLeft: KEY_STEP, ArrowRight: -KEY_STEP }[key];
        if (step) set(side + step);
      }}
      onPointerDown={({ button, currentTarget, pointerId }) => {
        if (button !== 0) return;
        // Keeps the moves coming here when the pointer leaves the thin line. Losing the capture,
        // also by a cancelled pointer, ends the drag.
        currentTarget.setPointerCapture(pointerId);
        currentTarget.parentElement?.setAttribute('data-resizing', '');
      }}
      onPointerMove={({ currentTarget, pointerId, clientX }) => {
        const box = currentTarget.parentElement?.getBoundingClientRect();
        // Moves without capture are mere hovering. On a stage 1208 wide, a pointer at 904 gives
        // (1208 - 904 - 4) / 1200 = 0.25.
        if (box && currentTarget.hasPointerCapture(pointerId)) set(sideShare(clientX - box.left, box.width));
      }}
      onLostPointerCapture={({ currentTarget }) => currentTarget.parentElement?.removeAttribute('data-resizing')}
    />
  );
}
