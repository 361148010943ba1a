import './shortcut-row.css';
import type { ShortcutId } from '../../../shared/settings/shortcuts.ts';
import { shownKey } from '../../frame/keyboard.ts';
import { onFirstClick } from '../../widgets/double-clicks.ts';
import { Icon } from '../../widgets/icon.tsx';
import { shortcutMessages } from '../../words/shortcut-messages.ts';
import { useT } from '../../words/use-t.ts';
import { hitClass } from '../rows/hit-class.ts';
import type { SearchHit } from '../search/search-hit.ts';
import { shortcutRowMessages } from './shortcut-row-messages.ts';

/** As many as the settings can hold. */
const MAX_KEYS = 4;

/** A pressed key that is another action's. */
export interface Clash {
  readonly key: string;
  readonly owner: ShortcutId;
}

interface ShortcutRowProps {
  id: ShortcutId;
  hit: SearchHit;
  keys: readonly string[];
  /** The key that the next press replaces, or null for one more; undefined while none is awaited. */
  waitsFor: string | null | undefined;
  clash: Clash | null;
  onWait: (replaced: string | null | undefined) => void;
  onRemove: (key: string) => void;
  onSettle: (useHere: boolean) => void;
}

/** An action of the Editor with its keys, each to be changed with a press on it. */
export function ShortcutRow({ id, hit, keys, waitsFor, clash, onWait, onRemove, onSettle }: ShortcutRowProps) {
  const t = useT();
  const label = t(shortcutMessages[id]);
  const stopWaiting = () => {
    if (waitsFor !== undefined) onWait(undefined);
  };
  return (
    <div className={hitClass('sv-setting sv-shortcut', hit)}>
      <b>{label}</b>
      <span className="sv-keys">
        {keys.map((key, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the focus stays where it is when a key is changed
          <span key={place} className={key === waitsFor ? 'sv-chip on' : 'sv-chip'}>
            <button
              type="button"
              aria-label={t(shortcutRowMessages.change, { label, key: shownKey(key) })}
              onClick={() => onWait(key)}
              onBlur={stopWaiting}
            >
              {key === waitsFor ? t(shortcutRowMessages.pressKey) : shownKey(key)}
            </button>
            <button
              type="button"
              aria-label={t(shortcutRowMessages.remove, { key: shownKey(key), label })}
              onClick={onFirstClick(() => onRemove(key))}
            >
              <Icon name="i-x" />
            </button>
          </span>
        ))}
        {keys.length < MAX_KEYS && (
          <button
            type="button"
            className={waitsFor === null ? 'sv-chip sv-add-key on' : 'sv-chip sv-add-key'}
            aria-label={t(shortcutRowMessages.add, { label })}
            onClick={() => onWait(null)}
            onBlur={stopWaiting}
          >
            {waitsFor === null ? t(shortcutRowMessages.pressKey) : <Icon name="i-plus" />}
          </button>
        )}
      </span>
      {clash && (
        <p role="alert" className="sv-clash">
          {t(shortcutRowMessages.clash, { key: shownKey(clash.key), other: t(shortcutMessages[clash.owner]) })}
          <button type="button" className="btn sv-small sv-main" onClick={() => onSettle(true)}>
            {t(shortcutRowMessages.useHere)}
          </button>
          <button type="button" className="btn sv-small" onClick={() => onSettle(false)}>
            {t(shortcutRowMessages.keepThere)}
          </button>
        </p>
      )}
    </div>
  );
}
