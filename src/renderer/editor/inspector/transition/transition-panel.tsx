import type { TransitionPlace } from '../../../../shared/edits/transition-room.ts';
import {
  DIRECTED_LOOKS,
  directionOf,
  TRANSITION_DIRECTIONS,
  TRANSITION_SECONDS,
} from '../../../../shared/project/transition.ts';
import type { Message } from '../../../../shared/words/message.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { changeTransition } from '../../commands/transitions.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { ARROWS } from '../../controls/arrows.ts';
import { ChoiceRow } from '../../controls/choice-row.tsx';
import { PanelSection } from '../../controls/panel-section.tsx';
import { SliderRow } from '../../controls/slider-row.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { LOOK_LABELS } from '../../words/look-labels.ts';
import type { Inspected } from '../inspected.ts';
import { transitionPanelMessages } from './transition-panel-messages.ts';

const TITLES: Record<TransitionPlace['kind'], Message> = {
  opening: transitionPanelMessages.videoStart,
  join: transitionPanelMessages.transition,
  ending: transitionPanelMessages.videoEnd,
};

const tenths = (seconds: number) => Math.round(seconds * 10);

export function TransitionPanel(props: Extract<Inspected, { kind: 'transition' }>) {
  const { place, transition, longest, canApplyToAll } = props;
  const t = useT();
  const editor = useEditor();
  const most = Math.max(tenths(TRANSITION_SECONDS.least), tenths(longest));
  const shown = Math.min(most, tenths(transition.duration));
  const isUsual = shown === tenths(TRANSITION_SECONDS.default);
  const setDuration = (duration: number) => changeTransition(editor, { duration });
  return (
    <>
      <PanelSection
        title={t(TITLES[place.kind])}
        note={t(LOOK_LABELS[transition.look])}
        actions={
          <button type="button" className="sv-chip" onClick={() => changeTransition(editor, { remove: true })}>
            {t(commonMessages.remove)}
          </button>
        }
      >
        <SliderRow
          label={t(editorMessages.duration)}
          min={tenths(TRANSITION_SECONDS.least)}
          max={most}
          value={shown}
          shown={`${(shown / 10).toFixed(1)} s`}
          onReset={isUsual ? undefined : () => setDuration(TRANSITION_SECONDS.default)}
          onChange={(value) => setDuration(value / 10)}
        />
      </PanelSection>
      {transition.look in DIRECTED_LOOKS && (
        <PanelSection title={t(transitionPanelMessages.direction)}>
          <ChoiceRow
            name={t(transitionPanelMessages.direction)}
            options={TRANSITION_DIRECTIONS.map((direction) => ({
              value: direction,
              label: t(editorMessages[direction]),
              sign: ARROWS[direction],
            }))}
            value={directionOf(transition)}
            onChange={(direction) => changeTransition(editor, { direction })}
          />
        </PanelSection>
      )}
      {canApplyToAll && (
        <button
          type="button"
          className="btn sv-panel-button"
          onClick={() => changeTransition(editor, { applyToAll: true })}
        >
          {t(transitionPanelMessages.applyToAll)}
        </button>
      )}
    </>
  );
}
