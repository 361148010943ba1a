import { AUDIO_DEFAULTS } from '../../../../shared/project/item-defaults.ts';
import type { AudioItem } from '../../../../shared/project/sound.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { controlsOf } from '../../controls/controls-of.tsx';
import { Fields, PanelSection } from '../../controls/panel-section.tsx';
import { SwitchRow } from '../../controls/switch-row.tsx';
import { TimingSection } from '../../controls/timing-section.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import type { Inspected } from '../inspected.ts';
import { audioPanelMessages } from './audio-panel-messages.ts';

const GAIN_STEP = 0.5;

/** However exactly they are typed, gain goes in halves and pan in whole numbers. */
function inSteps({ gainDb, pan, ...patch }: Partial<AudioItem>): Partial<AudioItem> {
  return {
    ...patch,
    ...(gainDb !== undefined && { gainDb: Math.round(gainDb / GAIN_STEP) * GAIN_STEP }),
    ...(pan !== undefined && { pan: Math.round(pan) }),
  };
}

/** A piece of music or a sound effect. */
export function AudioPanel({ audio, media, lane }: Extract<Inspected, { kind: 'audio' }>) {
  const t = useT();
  const { onAudio } = useEditor();
  const control = controlsOf<AudioItem>(audio, AUDIO_DEFAULTS, (patch, final) => onAudio(inSteps(patch), final));
  const fade = { step: 0.05, min: 0, max: audio.duration, decimals: 1 };
  return (
    <>
      <PanelSection
        title={lane === 'music' ? t(editorMessages.music) : 'SFX'}
        note={media.name}
        tip={media.path}
        actions={
          <button type="button" className="sv-chip" onClick={() => onAudio(AUDIO_DEFAULTS, true)}>
            {t(editorMessages.reset)}
          </button>
        }
      />

      <PanelSection title={t(editorMessages.volume)}>
        {control.percent('volume', t(audioPanelMessages.level), { max: 150, wheel: 5 })}
        <Fields>
          {control.number('gainDb', t(audioPanelMessages.gain), 'dB', {
            step: GAIN_STEP,
            min: -96,
            max: 24,
            decimals: 1,
          })}
          {control.number('pan', t(audioPanelMessages.pan), 'L/R', { min: -100, max: 100 })}
        </Fields>
        {control.toggle('muted', t(editorMessages.mute))}
      </PanelSection>

      <PanelSection title={t(audioPanelMessages.fades)}>
        <Fields>
          {control.number('fadeIn', t(audioPanelMessages.fadeIn), t(editorMessages.secondsUnit), fade)}
          {control.number('fadeOut', t(audioPanelMessages.fadeOut), t(editorMessages.secondsUnit), fade)}
        </Fields>
        {lane === 'music' && (
          <SwitchRow
            label={t(audioPanelMessages.autoDuck)}
            hint={t(audioPanelMessages.duckHint)}
            isOn={audio.duck}
            onChange={(duck) => onAudio({ duck }, true)}
          />
        )}
      </PanelSection>

      <TimingSection item={audio} decimals={2} />
    </>
  );
}
