/*
 * Sets a clip's speed by presets or by a slider, and whether its pitch is kept when there is
 * sound. Both speed controls write the same field through onClip. Other code can ask for the
 * slider to be focused by raising focusSpeed in the editor's state.
 */
import { useEffect, useRef } from 'react';
import type { Clip } from '../../../../shared/project/clip.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { ChoiceRow } from '../../controls/choice-row.tsx';
import { PanelSection } from '../../controls/panel-section.tsx';
import { SliderRow } from '../../controls/slider-row.tsx';
import { SwitchRow } from '../../controls/switch-row.tsx';
import { clipPanelMessages } from './clip-panel-messages.ts';
import { formatSpeed, nearestStop, QUICK_SPEEDS, SPEED_STOPS } from './speed-stops.ts';

export function SpeedSection({ clip, hasAudio }: { clip: Clip; hasAudio: boolean }) {
  const t = useT();
  const { onClip, set } = useEditor();
  const slider = useRef<HTMLInputElement>(null);
  const isWanted = useEditorState(({ focusSpeed }) => focusSpeed);
  // Lowers the flag once served; left up, it would take the focus again whenever this section is
  // next mounted.
  useEffect(() => {
    if (!isWanted) return;
    slider.current?.focus();
    set({ focusSpeed: false });
  }, [isWanted, set]);
  // The slider runs over places in SPEED_STOPS, not speeds: place 9 is speed 1. The text shows the
  // clip's real speed, so at 1.25 it reads 1.25× while the thumb stands at 1.2.
  return (
    <PanelSection title={t(clipPanelMessages.speed)}>
      <ChoiceRow
        name={t(clipPanelMessages.speedPresets)}
        options={QUICK_SPEEDS.map((speed) => ({ value: speed, label: formatSpeed(speed) }))}
        value={clip.speed}
        onChange={(speed) => onClip({ speed }, true)}
      />
      <SliderRow
        ref={slider}
        name={t(clipPanelMessages.clipSpeed)}
        value={nearestStop(clip.speed)}
        min={0}
        max={SPEED_STOPS.length - 1}
        shown={formatSpeed(clip.speed)}
        onChange={(stop, final) => onClip({ speed: SPEED_STOPS[stop] ?? 1 }, final)}
      />
      {hasAudio && (
        <SwitchRow
          label={t(clipPanelMessages.keepPitch)}
          isOn={clip.keepPitch}
          onChange={(keepPitch) => onClip({ keepPitch }, true)}
        />
      )}
    </PanelSection>
  );
}
