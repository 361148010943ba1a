import { useState } from 'react';
import { MIN_CLIP } from '../../../shared/project/time.ts';
import { useT } from '../../words/use-t.ts';
import { useEditor } from '../controller/editor-context.ts';
import { editorMessages } from '../words/editor-messages.ts';
import { controlMessages } from './control-messages.ts';
import { NumberField } from './number-field.tsx';
import { Fields, PanelSection } from './panel-section.tsx';

interface TimingSectionProps {
  item: { start: number; duration: number };
  decimals: number;
  shortest?: number;
}

/** When the selected item is there. */
export function TimingSection({ item, decimals, shortest = MIN_CLIP }: TimingSectionProps) {
  const t = useT();
  return (
    <PanelSection title={t(controlMessages.timing)}>
      <Fields>
        <TimeField of="start" value={item.start} min={0} decimals={decimals} />
        <TimeField of="duration" value={item.duration} min={shortest} decimals={decimals} />
      </Fields>
    </PanelSection>
  );
}

interface TimeFieldProps {
  of: 'start' | 'duration';
  value: number;
  min: number;
  decimals: number;
}

/** The item moves only as the field is let go, since neighbours may be in its way; until then the number alone does. */
function TimeField({ of, value, ...rules }: TimeFieldProps) {
  const t = useT();
  const { onTiming } = useEditor();
  const [passing, setPassing] = useState<number>();
  return (
    <NumberField
      {...rules}
      label={t(editorMessages[of])}
      unit={t(editorMessages.secondsUnit)}
      step={0.05}
      value={passing ?? value}
      onChange={(time, final) => {
        setPassing(final ? undefined : time);
        if (final) onTiming({ [of]: time });
      }}
    />
  );
}
