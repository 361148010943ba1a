import './range-input.css';
import { type ComponentPropsWithoutRef, type CSSProperties, type Ref, useCallback, useState } from 'react';
import { useWheelSlider } from './wheel-slider.ts';

interface RangeInputProps extends Omit<ComponentPropsWithoutRef<'input'>, 'type'> {
  /** Slider units for each volume step of the wheel; without them the wheel passes by. */
  wheel?: number;
  ref?: Ref<HTMLInputElement>;
}

const finite = (value: unknown, otherwise: number) => {
  const number = Array.isArray(value) ? Number.NaN : Number(value);
  return Number.isFinite(number) ? number : otherwise;
};

/** How much of the track is filled, in percent. */
function rangeProgress(value: unknown, min: unknown = 0, max: unknown = 100): number {
  const least = finite(min, 0);
  const most = finite(max, 100);
  if (most <= least) return 0;
  return Math.min(100, Math.max(0, ((finite(value, least) - least) / (most - least)) * 100));
}

/** The application's slider: a range input whose track is filled up to its thumb. */
export function RangeInput({ min = 0, max = 100, wheel, className, style, onInput, ref, ...input }: RangeInputProps) {
  const [slider, setSlider] = useState<HTMLInputElement | null>(null);
  useWheelSlider(slider, wheel);
  const hold = useCallback(
    (element: HTMLInputElement | null) => {
      setSlider(element);
      if (typeof ref === 'function') ref(element);
      else if (ref) ref.current = element;
    },
    [ref],
  );
  const progress = rangeProgress(input.value ?? input.defaultValue ?? min, min, max);
  return (
    <input
      {...input}
      ref={hold}
      type="range"
      min={min}
      max={max}
      className={className ? `range-input ${className}` : 'range-input'}
      style={{ ...style, '--range-progress': `${progress}%` } as CSSProperties}
      onInput={(event) => {
        const element = event.currentTarget;
        // With a value from outside, the move may yet be refused.
        if (input.value === undefined) {
          const filled = rangeProgress(element.value, element.min, element.max);
          element.style.setProperty('--range-progress', `${filled}%`);
        }
        onInput?.(event);
      }}
    />
  );
}
