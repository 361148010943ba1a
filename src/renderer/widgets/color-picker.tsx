import './color-picker.css';
import { type ReactNode, useEffect, useId, useRef, useState } from 'react';
import {
  type Color,
  ColorArea,
  ColorSlider,
  ColorSwatch,
  ColorSwatchPicker,
  ColorSwatchPickerItem,
  ColorThumb,
  Label,
  parseColor,
  SliderOutput,
  SliderTrack,
} from 'react-aria-components';
import { parseColour } from '../themes/parse-colour.ts';
import { useT } from '../words/use-t.ts';
import { colorPickerMessages } from './color-picker-messages.ts';

const PRESETS = ['#EF4444', '#F97316', '#EAB308', '#22C55E', '#06B6D4', '#3B82F6', '#8B5CF6', '#EC4899', '#F43F5E'];

const hex = (colour: Color) => colour.toString('hex').toLowerCase();

interface ColorPickerProps {
  /** The colour's name. */
  label: string;
  value: string;
  /** A passing colour while a thumb is dragged; a settled one is to be kept. */
  onChange: (colour: string, settled: boolean) => void;
  /** The trigger's own look. */
  swatch?: { className: string; content?: ReactNode };
}

/** The application's one colour picker: a button that opens an area, a hue slider, a text box and presets. */
export function ColorPicker({ label, value, onChange, swatch }: ColorPickerProps) {
  const popover = useId();
  const [open, setOpen] = useState(false);
  return (
    <>
      <button
        type="button"
        className={swatch?.className ?? 'sv-colour'}
        aria-label={swatch && label}
        title={swatch && label}
        aria-haspopup="dialog"
        aria-expanded={open}
        popoverTarget={popover}
      >
        {swatch ? (
          swatch.content
        ) : (
          <>
            <span className="sv-dot" style={{ background: value }} />
            <span>{label}</span>
            <span>{value.toUpperCase()}</span>
          </>
        )}
      </button>
      <div
        id={popover}
        popover="auto"
        role="dialog"
        aria-label={label}
        className="sv-colour-picker"
        onBeforeToggle={(event) => event.newState === 'open' && setOpen(true)}
        onToggle={(event) => event.newState === 'closed' && setOpen(false)}
      >
        {open && <Panel label={label} value={value} onChange={onChange} />}
      </div>
    </>
  );
}

function Panel({ label, value, onChange }: ColorPickerProps) {
  const t = useT();
  const panel = useRef<HTMLDivElement>(null);
  const committed = useRef<string>(undefined);
  const [typed, setTyped] = useState<string>();
  // Kept with its hue and saturation, which a grey or black would lose on its way through the owner.
  const [colour, setColour] = useState(() => parseColor(value).toFormat('hsb'));
  const [given, setGiven] = useState(value);
  if (given !== value) {
    setGiven(value);
    if (value.toLowerCase() !== hex(colour)) setColour(parseColor(value).toFormat('hsb'));
  }

  useEffect(() => panel.current?.focus(), []);

  const pass = (next: Color) => {
    setColour(next.toFormat('hsb'));
    if (hex(next) === committed.current) return;
    committed.current = undefined;
    onChange(hex(next), false);
  };
  const settle = (next: string) => {
    committed.current = next;
    onChange(next, true);
  };
  const readTyped = () => {
    const read = typed === undefined ? undefined : parseColour(typed);
    if (read) settle(read);
    setTyped(undefined);
  };
  const moves = { value: colour, onChange: pass, onChangeEnd: (next: Color) => settle(hex(next)) };

  return (
    <div
      ref={panel}
      tabIndex={-1}
      onPaste={(event) => {
        const pasted = parseColour(event.clipboardData.getData('text'));
        if (!pasted) return;
        event.preventDefault();
        setTyped(undefined);
        settle(pasted);
      }}
    >
      <ColorArea
        {...moves}
        className="sv-area"
        colorSpace="hsb"
        xChannel="saturation"
        yChannel="brightness"
        aria-label={t(colorPickerMessages.area, { label })}
      >
        <ColorThumb className="sv-thumb" />
      </ColorArea>
      <ColorSlider {...moves} className="sv-hue" colorSpace="hsb" channel="hue">
        <Label className="sv-label">{t(colorPickerMessages.hue)}</Label>
        <SliderOutput className="sv-label">{Math.round(colour.getChannelValue('hue'))}°</SliderOutput>
        <SliderTrack className="sv-track">
          <ColorThumb className="sv-thumb" />
        </SliderTrack>
      </ColorSlider>
      <input
        className="sv-field"
        aria-label={t(colorPickerMessages.value, { label })}
        title={t(colorPickerMessages.formats)}
        aria-invalid={typed !== undefined && !parseColour(typed)}
        spellCheck={false}
        value={typed ?? value.toUpperCase()}
        onFocus={(event) => event.target.select()}
        onChange={(event) => setTyped(event.target.value)}
        onBlur={readTyped}
        onKeyDown={(event) => event.key === 'Enter' && readTyped()}
      />
      <ColorSwatchPicker
        className="sv-presets"
        aria-label={t(colorPickerMessages.presets, { label })}
        value={colour}
        onChange={(next) => settle(hex(next))}
      >
        {PRESETS.map((preset) => (
          <ColorSwatchPickerItem key={preset} color={preset} className="sv-preset">
            <ColorSwatch className="sv-dot" />
          </ColorSwatchPickerItem>
        ))}
      </ColorSwatchPicker>
    </div>
  );
}
