/*
 * Shows the quality of a stream on a button, which opens a native popover with a list to pick
 * another from. Each opening asks for the qualities anew, and a pick closes the popover and goes
 * to the stream. The stream's state and choice stores then redraw the button, so the menu itself
 * keeps only whether it is open and the last list. A pick that failed comes from the same choice
 * store and is cleared there after a few seconds.
 */
import './quality-menu.css';
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react';
import { useStore } from '../../../stores/store.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { qualitiesOf } from '../quality/auto-quality.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { wantedQuality } from '../stream/quality-choice.ts';
import { tileMessages } from './tile-messages.ts';

const MISSED_MS = 4000;

/** The quality of one stream, and a list to pick another from. */
export function QualityMenu({ stream, name }: { stream: LiveStream; name: string }) {
  const t = useT();
  const menu = useRef<HTMLDivElement>(null);
  const id = useId();
  const [isOpen, setIsOpen] = useState(false);
  // Undefined until the first answer, which shows the loading note; an empty list leaves "auto" as
  // the one row.
  const [qualities, setQualities] = useState<readonly string[]>();
  const { quality } = useStore(stream.state);
  const choice = useStore(stream.choice);
  const { picked, next } = choice;
  const missed = useMissed(stream);
  const label = (each: string) => (each === 'auto' ? t(tileMessages.auto) : each);
  const chosen = wantedQuality(choice);

  // Waits for both, because the checked row is drawn only once the menu is open and the list is
  // there.
  useEffect(() => {
    if (isOpen && qualities) menu.current?.querySelector<HTMLElement>('[aria-checked="true"]')?.focus();
  }, [isOpen, qualities]);

  const onToggle = (open: boolean) => {
    setIsOpen(open);
    if (!open) return;
    // A failure counts as an empty list, so that the menu still offers "auto" instead of loading
    // without end.
    qualitiesOf(stream).then(setQualities, () => setQualities([]));
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return;
    event.preventDefault();
    const rows = [...(menu.current?.querySelectorAll('button') ?? [])];
    const at = rows.indexOf(document.activeElement as HTMLButtonElement);
    // Adding the length keeps the index from going below zero, so the focus goes round. With 4
    // rows, down from the last is (3 + 1 + 4) % 4 = 0, and up from the first is (0 - 1 + 4) % 4 =
    // 3. Without rows the index is NaN and nothing happens.
    rows[(at + step + rows.length) % rows.length]?.focus();
  };
  const pick = (each: string) => {
    menu.current?.hidePopover();
    // Picking what is already chosen just closes the menu.
    if (each !== chosen) void stream.changeQuality(each, true);
  };

  return (
    <span className="sv-quality">
      <button
        type="button"
        className="btn sv-glass sv-small"
        popoverTarget={id}
        title={next ? t(tileMessages.switchingTo, { quality: label(next) }) : t(tileMessages.quality)}
        aria-label={t(tileMessages.qualityNamed, { name })}
      >
        {next && picked === next ? <span className="sv-spinner" /> : (quality ?? t(tileMessages.auto))}
      </button>
      <div
        ref={menu}
        id={id}
        popover="auto"
        role="menu"
        tabIndex={-1}
        aria-label={t(tileMessages.quality)}
        className="sv-quality-menu"
        onToggle={({ newState }) => onToggle(newState === 'open')}
        onKeyDown={onKeyDown}
      >
        {isOpen &&
          (qualities ? (
            ['auto', ...qualities].map((each) => (
              <button
                key={each}
                type="button"
                role="menuitemradio"
                aria-checked={each === chosen}
                onClick={() => pick(each)}
              >
                {each === 'auto' && chosen === 'auto' && quality
                  ? t(tileMessages.autoPlaying, { quality })
                  : label(each)}
                {each === chosen && <Icon name="i-check" />}
              </button>
            ))
          ) : (
            <p className="sv-note">{t(tileMessages.loadingEllipsis)}</p>
          ))}
      </div>
      {missed && !isOpen && (
        <span className="sv-quality-missed" role="status">
          {t(tileMessages.couldntSwitch, { quality: label(missed) })}
        </span>
      )}
    </span>
  );
}

/** What a pick has just failed to reach. */
function useMissed(stream: LiveStream): string | null {
  const choice = useStore(stream.choice);
  useEffect(() => {
    if (!choice.missed) return;
    // Reads the choice when the timer fires, not when it is set, so that a pick made in between
    // isn't overwritten.
    const timer = setTimeout(() => stream.choice.emit({ ...stream.choice.current(), missed: null }), MISSED_MS);
    return () => clearTimeout(timer);
  }, [stream, choice.missed]);
  return choice.missed;
}
