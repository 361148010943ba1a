/*
 * Renders one button that clips every open stream that isn't over, in a single capture. The
 * streams it counts are the ones it asks blockOf about and hands to clip, so label, lock and
 * capture agree within a render.
 */
import { useStore } from '../../../stores/store.ts';
import { onFirstClick } from '../../../widgets/double-clicks.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { isOver } from '../stream/live-stream.ts';
import { openStreams } from '../streams/open-streams.ts';
import { blockText } from './block-text.ts';
import { clipMessages } from './clip-messages.ts';
import { useClipping } from './clipping.tsx';

/** Keeps the last seconds of all streams that play. */
export function ClipAll() {
  const t = useT();
  const { seconds, blockOf, clip } = useClipping();
  // What doesn't play can't be on the same moment as the rest.
  const streams = useStore(openStreams).filter((stream) => !isOver(stream));
  // With fewer than two streams there is nothing to take together, and the button is left out. The
  // hooks stand above this return because React needs them called in the same order on every
  // render.
  if (streams.length < 2) return null;
  const block = blockOf(streams);
  return (
    <span title={block ? blockText(block, seconds, t) : undefined}>
      <button
        type="button"
        className="btn sv-main"
        disabled={block !== null}
        onClick={onFirstClick(() => clip(streams))}
      >
        <Icon name="i-scissors" />
        {t(clipMessages.clipAll, { count: streams.length })}
      </button>
    </span>
  );
}
