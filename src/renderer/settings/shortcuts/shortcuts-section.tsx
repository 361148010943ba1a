import { useContext, useState } from 'react';
import type { AppSettings } from '../../../shared/settings/app-settings.ts';
import { assignKey, keymapOf, removeKey, shortcutFor } from '../../../shared/settings/keymap.ts';
import { SHORTCUT_GROUPS, type ShortcutChanges, type ShortcutId } from '../../../shared/settings/shortcuts.ts';
import { keyboard } from '../../frame/keyboard.ts';
import type { updateSettings } from '../../stores/settings-store.ts';
import { useT } from '../../words/use-t.ts';
import { Section } from '../rows/section.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { SettingsSearchContext } from '../search/settings-search.ts';
import { settingsMessages } from '../settings-messages.ts';
import { foundShortcuts, type ShortcutGroup } from './found-shortcuts.ts';
import { ResetKeys } from './reset-keys.tsx';
import { shortcutGroupMessages } from './shortcut-group-messages.ts';
import { type Clash, ShortcutRow } from './shortcut-row.tsx';
import { useNextKey } from './use-next-key.ts';

interface ShortcutsSectionProps {
  settings: Pick<AppSettings, 'shortcuts'>;
  update: typeof updateSettings;
}

export function ShortcutsSection(props: ShortcutsSectionProps) {
  const t = useT();
  return (
    <Section id="shortcuts" icon="ph-keyboard" title={t(settingsMessages.shortcuts)} also={searchNames.shortcuts}>
      <p className="sv-note">{t(settingsMessages.shortcutsDetail)}</p>
      <ShortcutRows {...props} />
    </Section>
  );
}

/** A place for a key: that of another one, or a new one for null. */
interface Place {
  readonly id: ShortcutId;
  readonly replaced: string | null;
}

function ShortcutRows({ settings: { shortcuts }, update }: ShortcutsSectionProps) {
  const t = useT();
  const { query, place } = useContext(SettingsSearchContext);
  const [waiting, setWaiting] = useState<Place | null>(null);
  const [clash, setClash] = useState<(Place & Clash) | null>(null);
  const keymap = keymapOf(shortcuts, keyboard);
  const found = foundShortcuts(query, place, t);

  const change = (edit: (changes: ShortcutChanges) => ShortcutChanges) => {
    setClash(null);
    void update((newest) => ({ shortcuts: edit(newest.shortcuts) }));
  };
  const give = ({ id, replaced }: Place, key: string) =>
    change((changes) => assignKey(changes, id, key, replaced, keyboard));

  useNextKey(waiting !== null, (key) => {
    setWaiting(null);
    if (!waiting || key === 'Escape') return;
    const owner = shortcutFor(keymap, key);
    if (owner && owner !== waiting.id) setClash({ ...waiting, key, owner });
    else give(waiting, key);
  });

  return (
    <>
      {(Object.keys(SHORTCUT_GROUPS) as ShortcutGroup[]).map((group) => {
        const rows = found.filter((action) => action.group === group);
        const title = t(shortcutGroupMessages[group]);
        return (
          rows.length > 0 && (
            <section key={group} aria-label={title} className="sv-shortcuts">
              <h4>{title}</h4>
              {rows.map(({ id, hit }) => (
                <ShortcutRow
                  key={id}
                  id={id}
                  hit={hit}
                  keys={keymap[id]}
                  waitsFor={waiting?.id === id ? waiting.replaced : undefined}
                  clash={clash?.id === id ? clash : null}
                  onWait={(replaced) => {
                    setClash(null);
                    setWaiting(replaced === undefined ? null : { id, replaced });
                  }}
                  onRemove={(key) => change((changes) => removeKey(changes, id, key, keyboard))}
                  onSettle={(useHere) => (useHere && clash ? give(clash, clash.key) : setClash(null))}
                />
              ))}
            </section>
          )
        );
      })}
      {Object.keys(shortcuts).length > 0 && <ResetKeys onReset={() => change(() => ({}))} />}
    </>
  );
}
