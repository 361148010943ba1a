import './volume-control.css';
import { useState } from 'react';
import { Icon } from '../../widgets/icon.tsx';
import { RangeInput } from '../../widgets/range-input.tsx';
import { useWheelSlider } from '../../widgets/wheel-slider.ts';
import { VOLUME_STEP_PERCENT } from '../../widgets/wheel-volume.ts';
import { useT } from '../../words/use-t.ts';
import { playerMessages } from './player-messages.ts';

interface VolumeControlProps {
  /** Whose sound it is. */
  name: string;
  on: boolean;
  /** 0 to 1. */
  level: number;
  /** The level shows without the pointer on it: it has just been changed. */
  showing: boolean;
  onMute: () => void;
  onLevel: (level: number) => void;
}

/** A speaker to press, and beside it the level as soon as the pointer arrives. */
export function VolumeControl({ name, on, level, showing, onMute, onLevel }: VolumeControlProps) {
  const t = useT();
  const [area, setArea] = useState<HTMLElement | null>(null);
  useWheelSlider(area, on ? VOLUME_STEP_PERCENT : undefined);
  return (
    <span ref={setArea} className="sv-volume" data-showing={showing ? '' : undefined}>
      <RangeInput
        value={on ? Math.round(level * 100) : 0}
        aria-label={t(playerMessages.volume, { name })}
        onChange={({ currentTarget }) => {
          onLevel(Number(currentTarget.value) / 100);
          if (!on) onMute();
        }}
      />
      <button
        type="button"
        className={on ? 'btn sv-main sv-icon sv-small' : 'btn sv-glass sv-icon sv-small'}
        title={t(on ? playerMessages.mute : playerMessages.unmute)}
        aria-label={t(on ? playerMessages.muteNamed : playerMessages.unmuteNamed, { name })}
        onClick={onMute}
      >
        <Icon name={on ? 'i-vol' : 'i-vol-off'} />
      </button>
    </span>
  );
}
