import './look-picker.css';
import { type CSSProperties, type KeyboardEvent, type ReactNode, useRef } from 'react';
import { Icon } from '../widgets/icon.tsx';

interface LookCard {
  name: string;
  /** What draws the preview in the option's own look. */
  attributes: Record<`data-${string}`, string>;
  style: CSSProperties;
  preview: ReactNode;
}

interface LookPickerProps<Id extends string> {
  label: string;
  ids: readonly Id[];
  picked: Id;
  onPick: (id: Id) => void;
  card: (id: Id) => LookCard;
}

const STEPS: Readonly<Record<string, number>> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 };

/** Pick one of several looks, each shown as a small picture drawn in that look. */
export function LookPicker<Id extends string>({ label, ids, picked, onPick, card }: LookPickerProps<Id>) {
  const group = useRef<HTMLDivElement>(null);
  const keys = (event: KeyboardEvent, index: number) => {
    const step = STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    const next = (index + step + ids.length) % ids.length;
    const id = ids[next];
    if (id) onPick(id);
    (group.current?.children[next] as HTMLElement | undefined)?.focus();
  };
  return (
    <div ref={group} role="radiogroup" aria-label={label} className="sv-look-cards">
      {ids.map((id, i) => {
        const { name, attributes, style, preview } = card(id);
        return (
          // biome-ignore lint/a11y/useSemanticElements: a picture with its own look, which no native radio button can hold
          <button
            key={id}
            type="button"
            role="radio"
            aria-checked={id === picked}
            tabIndex={id === picked ? 0 : -1}
            className="sv-tile"
            onClick={() => onPick(id)}
            onKeyDown={(event) => keys(event, i)}
          >
            <span {...attributes} style={style} aria-hidden="true" inert>
              {preview}
            </span>
            <span>
              {name}
              {id === picked && <Icon name="i-check" />}
            </span>
          </button>
        );
      })}
    </div>
  );
}
