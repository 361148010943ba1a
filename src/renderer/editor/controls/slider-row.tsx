import { type Ref, useRef } from 'react';
import { RangeInput } from '../../widgets/range-input.tsx';
import { ResetValue } from './reset-value.tsx';

const SLIDER_KEYS = ['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', 'Home', 'End', 'PageUp', 'PageDown'];

interface SliderRowProps {
  /** Shown over it, unless a heading says it already. */
  label?: string;
  /** Its name for assistive technology, where that says more than the label. */
  name?: string | undefined;
  title?: string;
  value: number;
  min: number;
  max: number;
  step?: number;
  /** How far a notch of the wheel moves it. */
  wheel?: number;
  /** The value as it is read. */
  shown: string;
  /** Given while the value is not the usual one. */
  onReset?: (() => void) | undefined;
  onChange: (value: number, final: boolean) => void;
  ref?: Ref<HTMLInputElement>;
}

/** While a pointer or a key holds it, its moves only show; letting go makes one change of them. */
export function SliderRow(props: SliderRowProps) {
  const { label, name = label ?? '', title, shown, onReset, onChange, ref, ...range } = props;
  /** While it is held: what it showed last, once it has moved. */
  const held = useRef<{ value?: number }>(undefined);
  const hold = () => {
    held.current ??= {};
  };
  const settle = () => {
    const value = held.current?.value;
    held.current = undefined;
    if (value !== undefined) onChange(value, true);
  };
  return (
    <div className={label ? 'sv-control' : 'sv-control sv-bare'} title={title}>
      <div className="sv-control-head">
        {label && <span>{label}</span>}
        {onReset && <ResetValue name={label ?? name} onReset={onReset} />}
        <output>{shown}</output>
      </div>
      <RangeInput
        {...range}
        ref={ref}
        aria-label={name}
        aria-valuetext={shown}
        onChange={(event) => {
          const value = Number(event.target.value);
          if (held.current) held.current.value = value;
          onChange(value, !held.current);
        }}
        onPointerDown={hold}
        onKeyDown={(event) => SLIDER_KEYS.includes(event.key) && hold()}
        onPointerUp={settle}
        onPointerCancel={settle}
        onKeyUp={(event) => SLIDER_KEYS.includes(event.key) && settle()}
        onBlur={settle}
      />
    </div>
  );
}

/** In percent. */
export interface PercentRules extends Pick<SliderRowProps, 'name' | 'step' | 'wheel'> {
  min?: number;
  max?: number;
}

interface PercentRowProps extends PercentRules {
  label: string;
  /** 1 is 100 %. */
  share: number;
  /** The usual share, which a button brings back; without it there is none. */
  reset?: number | undefined;
  onChange: (share: number, final: boolean) => void;
}

const percent = (share: number) => Math.round(share * 100);

/** A slider over percent of something. */
export function PercentRow({ share, min = 0, max = 100, reset, onChange, ...row }: PercentRowProps) {
  const isUsual = reset === undefined || percent(share) === percent(reset);
  return (
    <SliderRow
      {...row}
      min={min}
      max={max}
      value={percent(share)}
      shown={`${percent(share)}%`}
      onReset={isUsual ? undefined : () => onChange(reset, true)}
      onChange={(value, final) => onChange(value / 100, final)}
    />
  );
}
