/*
 * Draws the controls for the live screen: switches for layout and picture size, the length of a
 * clip and the button that clips all. The switches show only while a stream is open. They read the
 * session's store and write back through changeSession, so a press comes round as a new drawing
 * and no switch keeps a state of its own.
 */
import { useId } from 'react';
import type { Message } from '../../../shared/words/message.ts';
import { useStore } from '../../stores/store.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { CaptureControl } from '../clipping/capture-control.tsx';
import { ClipAll } from './clip/clip-all.tsx';
import { useClipping } from './clip/clipping.tsx';
import { liveMessages } from './live-messages.ts';
import { changeSession, LAYOUTS, PAIR_LAYOUTS, session } from './session/session.ts';
import { openStreams } from './streams/open-streams.ts';

/**
 * One table for both lists of layouts, because ViewSwitches looks up an option from either by its
 * name. An option without an entry would have no icon or label to draw.
 */
const LOOKS: Record<(typeof LAYOUTS | typeof PAIR_LAYOUTS)[number], { icon: string; label: Message }> = {
  grid: { icon: 'i-lay-grid', label: liveMessages.grid },
  rows: { icon: 'ph-columns', label: liveMessages.rows },
  focus: { icon: 'i-lay-focus', label: liveMessages.focus },
  side: { icon: 'ph-columns', label: liveMessages.side },
  stacked: { icon: 'i-lay-rows', label: liveMessages.stacked },
};

/** The Viewer's part of the top bar. */
export function ViewerControls() {
  const t = useT();
  // Ties the button to its popover by id; the browser then opens and closes it without a handler
  // here.
  const menu = useId();
  // Comes from the ClippingProvider, which Viewer therefore puts around the top bar too.
  const { seconds, setSeconds } = useClipping();
  const hasStreams = useStore(openStreams).length > 0;
  // The switches are drawn twice, in the bar itself and in a popover behind a button. Both copies
  // work on the same session, so they agree.
  return (
    <>
      {hasStreams && (
        <>
          <span className="fold-inline sv-view-switches">
            <ViewSwitches />
          </span>
          <span className="fold-button sv-view-fold">
            <button
              type="button"
              className="btn sv-icon"
              popoverTarget={menu}
              title={t(liveMessages.view)}
              aria-label={t(liveMessages.view)}
            >
              <Icon name="i-lay-grid" />
            </button>
            <fieldset id={menu} popover="auto" aria-label={t(liveMessages.view)}>
              <ViewSwitches />
            </fieldset>
          </span>
        </>
      )}
      <CaptureControl seconds={seconds} onChange={setSeconds} />
      <ClipAll />
    </>
  );
}

function ViewSwitches() {
  const t = useT();
  const { layout, pair, fill, streamerIds } = useStore(session);
  // Exactly two streams have layouts of their own, kept in "pair" apart from "layout". A press
  // writes only the one in use: with two streams it sets "pair", and the layout for three or more
  // stays as it was.
  const isPair = streamerIds.length === 2;
  const options = isPair ? PAIR_LAYOUTS : LAYOUTS;
  // A single stream has nothing to arrange, so the layouts need at least two; the picture size can
  // be set at any number.
  return (
    <>
      {streamerIds.length > 1 && (
        <fieldset className="segp" aria-label={t(liveMessages.tileLayout)}>
          {options.map((option) => {
            const { icon, label } = LOOKS[option];
            // Has to compare with the same field that a press writes, or the button pressed
            // wouldn't light up.
            const isOn = option === (isPair ? pair : layout);
            return (
              <button
                key={option}
                type="button"
                className={isOn ? 'on' : undefined}
                aria-pressed={isOn}
                title={t(label)}
                aria-label={t(label)}
                onClick={() => changeSession({ [isPair ? 'pair' : 'layout']: option })}
              >
                <Icon name={icon} />
              </button>
            );
          })}
        </fieldset>
      )}
      <fieldset className="segp" aria-label={t(liveMessages.pictureSize)}>
        {[false, true].map((isFill) => (
          <button
            key={String(isFill)}
            type="button"
            className={fill === isFill ? 'on' : undefined}
            aria-pressed={fill === isFill}
            title={t(isFill ? liveMessages.fillDetail : liveMessages.fitDetail)}
            onClick={() => changeSession({ fill: isFill })}
          >
            {t(isFill ? liveMessages.fill : liveMessages.fit)}
          </button>
        ))}
      </fieldset>
    </>
  );
}
