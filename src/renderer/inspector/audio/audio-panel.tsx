/*
 * Shows the settings of the selected sound and sends each change to the editor through onAudio.
 * The fields keep no values here: they read them from the audio item and hand back a partial item
 * with just what changed. Most pass on the control's own final flag, while the reset button and
 * the switches send true, since one press completes their change. The lane decides the title and
 * whether ducking is offered.
 */
import { AUDIO_DEFAULTS } from '../../../shared/project/item-defaults.ts';
import type { AudioItem } from '../../../shared/project/sound.ts';
import { useT } from '../../words/use-t.ts';
import { useEditor } from '../../workspace/controller/editor-context.ts';
import type { Inspected } from '../../workspace/controller/inspected.ts';
import { editorMessages } from '../../workspace/editor-messages.ts';
import { NumberField } from '../controls/number-field.tsx';
import { Fields, PanelSection } from '../controls/panel-section.tsx';
import { PercentRow } from '../controls/slider-row.tsx';
import { SwitchRow } from '../controls/switch-row.tsx';
import { TimingSection } from '../controls/timing-section.tsx';

/**
 * Used both as the field's step and to round what it returns, so typed values land on the same
 * grid: 3.3 / 0.5 = 6.6, rounded to 7, gives 3.5 dB.
 */
const GAIN_STEP = 0.5;

/** A piece of music or a sound effect. */
export function AudioPanel({ audio, media, lane }: Extract<Inspected, { kind: 'audio' }>) {
  const t = useT();
  const { onAudio } = useEditor();
  // The key picks label, value, default and changed property together, so the two fades can't get
  // mixed up. Neither fade can be set longer than the sound itself.
  const fade = (key: 'fadeIn' | 'fadeOut') => (
    <NumberField
      label={t(editorMessages[key])}
      unit={t(editorMessages.secondsUnit)}
      value={audio[key]}
      reset={AUDIO_DEFAULTS[key]}
      step={0.05}
      min={0}
      max={audio.duration}
      decimals={1}
      onChange={(seconds, final) => onAudio({ [key]: seconds } satisfies Partial<AudioItem>, final)}
    />
  );
  // Reset sends all the defaults as one change. The volume is a share while its bounds are
  // percentages, so a maximum of 150 stands for a share of 1.5. Pan is rounded to whole numbers
  // from -100 to 100. Ducking is shown for the music lane alone.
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
      ></PanelSection>

      <PanelSection title={t(editorMessages.volume)}>
        <PercentRow
          label={t(editorMessages.level)}
          share={audio.volume}
          max={150}
          wheel={5}
          reset={AUDIO_DEFAULTS.volume}
          onChange={(volume, final) => onAudio({ volume }, final)}
        />
        <Fields>
          <NumberField
            label={t(editorMessages.gain)}
            unit="dB"
            value={audio.gainDb}
            reset={AUDIO_DEFAULTS.gainDb}
            step={GAIN_STEP}
            min={-96}
            max={24}
            decimals={1}
            onChange={(gain, final) => onAudio({ gainDb: Math.round(gain / GAIN_STEP) * GAIN_STEP }, final)}
          />
          <NumberField
            label={t(editorMessages.pan)}
            unit="L/R"
            value={audio.pan}
            reset={AUDIO_DEFAULTS.pan}
            min={-100}
            max={100}
            onChange={(pan, final) => onAudio({ pan: Math.round(pan) }, final)}
          />
        </Fields>
        <SwitchRow label={t(editorMessages.mute)} isOn={audio.muted} onChange={(muted) => onAudio({ muted }, true)} />
      </PanelSection>

      <PanelSection title={t(editorMessages.fades)}>
        <Fields>
          {fade('fadeIn')}
          {fade('fadeOut')}
        </Fields>
        {lane === 'music' && (
          <SwitchRow
            label={t(editorMessages.autoDuck)}
            hint={t(editorMessages.duckHint)}
            isOn={audio.duck}
            onChange={(duck) => onAudio({ duck }, true)}
          />
        )}
      </PanelSection>

      <TimingSection item={audio} decimals={2} />
    </>
  );
}
