import './dropdown.css';
import {
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useEffect,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { holds } from '../words/fold.ts';
import { Icon } from './icon.tsx';

export interface DropdownOption<Value> {
  value: Value;
  /** Also what the search looks at. */
  label: string;
  detail?: string | undefined;
  icon?: ReactNode;
}

interface DropdownProps<Value> {
  options: readonly DropdownOption<Value>[];
  value: Value | null | undefined;
  onChange: (value: Value) => void;
  /** Its name for assistive technology. */
  label: string;
  placeholder?: string;
  disabled?: boolean;
  className?: string;
  /** Shown in place of the picked option's icon. */
  triggerIcon?: ReactNode;
  /** The placeholder of a search box over the options; without one there is no search. */
  search?: string;
  /** A last entry of a list with a search box, given what was typed. */
  more?: { label: string; onPick: (typed: string) => void };
}

const keepFocus = (event: MouseEvent) => event.preventDefault();

/** The application's select: a button that opens a list of options, with an optional search. */
export function Dropdown<Value>({
  options,
  value,
  onChange,
  label,
  placeholder = '',
  disabled,
  className,
  triggerIcon,
  search,
  more,
}: DropdownProps<Value>) {
  const list = useId();
  const [open, setOpen] = useState(false);
  const [closing, setClosing] = useState(false);
  const [active, setActive] = useState(0);
  const [typed, setTyped] = useState('');
  const root = useRef<HTMLDivElement>(null);
  const trigger = useRef<HTMLButtonElement>(null);
  const menu = useRef<HTMLDivElement>(null);

  const shown = options.filter((option) => holds(option.label, typed));
  const selected = options.find((option) => option.value === value);
  const activeRow = open && shown[active] ? `${list}-${active}` : undefined;

  const openList = () => {
    setTyped('');
    setActive(Math.max(0, selected ? options.indexOf(selected) : 0));
    setClosing(false);
    setOpen(true);
  };
  const closeList = (focusBack = true) => {
    setOpen(false);
    setClosing(true);
    if (focusBack && search !== undefined) trigger.current?.focus();
  };
  const pick = (option: DropdownOption<Value>) => {
    onChange(option.value);
    closeList();
  };
  const pickMore = () => {
    closeList();
    more?.onPick(typed.trim());
  };

  const listKeys = (event: KeyboardEvent, typing: boolean) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step) {
      event.preventDefault();
      if (shown.length) setActive((active + step + shown.length) % shown.length);
    } else if (event.key === 'Enter' || (event.key === ' ' && !typing)) {
      event.preventDefault();
      const option = shown[active];
      if (option) pick(option);
      else if (typing && more) pickMore();
      else closeList();
    } else if (event.key === 'Escape') {
      event.preventDefault();
      event.stopPropagation();
      closeList();
    } else if (event.key === 'Tab') closeList(false);
  };

  useEffect(() => {
    if (!open) return;
    const pressed = (event: globalThis.MouseEvent) => {
      if (root.current?.contains(event.target as Node)) return;
      setOpen(false);
      setClosing(true);
    };
    document.addEventListener('mousedown', pressed, true);
    return () => document.removeEventListener('mousedown', pressed, true);
  }, [open]);

  useLayoutEffect(() => {
    const element = menu.current;
    if (!element) return;
    if (open) {
      element.showPopover();
      element.querySelector('input')?.focus();
      return;
    }
    let current = true;
    Promise.allSettled(element.getAnimations().map((motion) => motion.finished)).then(() => {
      if (current) setClosing(false);
    });
    return () => {
      current = false;
    };
  }, [open]);

  useLayoutEffect(() => {
    const row = activeRow ? document.getElementById(activeRow) : null;
    const box = row?.parentElement;
    if (!row || !box) return;
    const edge = 6;
    if (row.offsetTop - edge < box.scrollTop) box.scrollTop = row.offsetTop - edge;
    const hidden = row.offsetTop + row.offsetHeight + edge - box.clientHeight;
    if (hidden > box.scrollTop) box.scrollTop = hidden;
  }, [activeRow]);

  const rows = shown.map((option, i) => (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keys go to the trigger or the search box
    <div
      // biome-ignore lint/suspicious/noArrayIndexKey: a row is its place; values may be any objects
      key={i}
      id={`${list}-${i}`}
      role="option"
      tabIndex={-1}
      aria-selected={option.value === value}
      className={open && i === active ? 'select-option active' : 'select-option'}
      onMouseMove={(event) => {
        // Rows that scroll under a resting pointer stay as they are.
        if (event.movementX || event.movementY) setActive(i);
      }}
      onMouseDown={keepFocus}
      onClick={() => pick(option)}
    >
      {option.icon}
      <span>
        <span>{option.label}</span>
        {option.detail && <small>{option.detail}</small>}
      </span>
      {option.value === value && <Icon name="i-check" />}
    </div>
  ));

  return (
    <div
      ref={root}
      className={['custom-select', open && 'open', closing && 'closing', className].filter(Boolean).join(' ')}
    >
      <button
        ref={trigger}
        type="button"
        role="combobox"
        className={selected ? 'select-trigger has-value' : 'select-trigger'}
        aria-haspopup="listbox"
        aria-expanded={open}
        aria-controls={list}
        aria-activedescendant={search === undefined ? activeRow : undefined}
        aria-label={`${label}: ${selected?.label ?? placeholder}`}
        disabled={disabled}
        onClick={() => (open ? closeList() : openList())}
        onKeyDown={(event) => {
          if (open) listKeys(event, false);
          else if (['ArrowDown', 'ArrowUp', 'Enter', ' '].includes(event.key)) {
            event.preventDefault();
            openList();
          }
        }}
      >
        {triggerIcon ?? selected?.icon}
        <span>{selected?.label ?? placeholder}</span>
        <Icon name="i-chevron" />
      </button>
      {(open || closing) &&
        (search === undefined ? (
          <div ref={menu} popover="manual" id={list} role="listbox" aria-label={label} className="select-menu">
            {rows}
          </div>
        ) : (
          <div ref={menu} popover="manual" className="select-menu searchable">
            <input
              type="text"
              role="combobox"
              className="sv-field"
              placeholder={search}
              aria-label={search}
              aria-expanded={open}
              aria-controls={list}
              aria-activedescendant={activeRow}
              spellCheck={false}
              value={typed}
              onChange={(event) => {
                setTyped(event.target.value);
                setActive(0);
              }}
              onKeyDown={(event) => listKeys(event, true)}
            />
            <div id={list} role="listbox" aria-label={label} className="select-options">
              {rows}
            </div>
            {more && (
              <button type="button" tabIndex={-1} className="select-more" onMouseDown={keepFocus} onClick={pickMore}>
                <Icon name="i-search" />
                {more.label}
              </button>
            )}
          </div>
        ))}
    </div>
  );
}
