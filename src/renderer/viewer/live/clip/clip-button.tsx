/*
 * Renders the clip button of a single stream, for which blockOf and clip get a list of one. While
 * something blocks the clip, the button is off and its tooltip gives the reason; otherwise the
 * tooltip names the length and, where recording was lowered, the quality.
 */
import { onFirstClick } from '../../../widgets/double-clicks.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { streamMessages } from '../../../words/stream-messages.ts';
import { useT } from '../../../words/use-t.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { blockText } from './block-text.ts';
import { clipMessages } from './clip-messages.ts';
import { useClipping } from './clipping.tsx';

/** Keeps the last seconds of one stream. */
export function ClipButton({ stream, name }: { stream: LiveStream; name: string }) {
  const t = useT();
  const { seconds, blockOf, statusOf, clip } = useClipping();
  const block = blockOf([stream]);
  // Undefined before the first buffer status and null while nothing is lowered; both lead to the
  // plain hint and leave out the small quality label beside the word.
  const quality = statusOf(stream)?.lowered;
  const hint = quality
    ? t(clipMessages.clipLastLowered, { count: seconds, quality })
    : t(clipMessages.clipLast, { count: seconds });
  return (
    // A button that is off gets no pointer, so that its tooltip stands around it.
    <span title={block ? blockText(block, seconds, t) : hint}>
      <button
        type="button"
        className="btn sv-main sv-small sv-clip"
        aria-label={t(clipMessages.clipNamed, { name })}
        disabled={block !== null}
        onClick={onFirstClick(() => clip([stream]))}
      >
        <Icon name="i-scissors" />
        <span className="sv-word">{t(streamMessages.clip)}</span>
        {quality && <small>{quality}</small>}
      </button>
    </span>
  );
}
