import './settings-tabs.css';
import { type KeyboardEvent, type ReactNode, useRef, useState } from 'react';
import { useT } from '../words/use-t.ts';
import { captureMessages } from './capture/capture-messages.ts';
import { SettingsSearchContext } from './search/settings-search.ts';
import { settingsMessages } from './settings-messages.ts';

const TAB_NAMES = {
  general: settingsMessages.general,
  account: settingsMessages.account,
  capture: captureMessages.capture,
  editor: settingsMessages.editor,
  shortcuts: settingsMessages.shortcutsTab,
};
export type SettingsTab = keyof typeof TAB_NAMES;
const SETTINGS_TABS = Object.keys(TAB_NAMES) as SettingsTab[];

interface SettingsTabsProps {
  active: SettingsTab;
  /** Ends a search too. */
  onSelect: (tab: SettingsTab) => void;
  /** While there is one, all tabs show at once what it finds in them. */
  query: string;
  contents: Record<SettingsTab, () => ReactNode>;
}

export function SettingsTabs({ active, onSelect, query, contents }: SettingsTabsProps) {
  const t = useT();
  const strip = useRef<HTMLDivElement>(null);
  /** The tab that was opened last; its panel rises into place. */
  const [entering, setEntering] = useState<SettingsTab | null>(null);
  const isSearching = query.trim() !== '';

  const open = (tab: SettingsTab) => {
    if (tab !== active || isSearching) setEntering(tab);
    onSelect(tab);
  };
  const keys = (event: KeyboardEvent, place: number) => {
    const last = SETTINGS_TABS.length - 1;
    const target = {
      Home: 0,
      End: last,
      ArrowRight: place < last ? place + 1 : 0,
      ArrowLeft: place ? place - 1 : last,
    }[event.key];
    const tab = target === undefined ? undefined : SETTINGS_TABS[target];
    if (!tab) return;
    event.preventDefault();
    open(tab);
    strip.current?.querySelector<HTMLElement>(`#settings-tab-${tab}`)?.focus();
  };

  return (
    <>
      <div ref={strip} role="tablist" className="segp">
        {SETTINGS_TABS.map((tab, place) => (
          <button
            key={tab}
            id={`settings-tab-${tab}`}
            type="button"
            role="tab"
            aria-selected={tab === active}
            aria-controls={`settings-panel-${tab}`}
            tabIndex={tab === active ? 0 : -1}
            className={tab === active && !isSearching ? 'on' : undefined}
            onClick={() => open(tab)}
            onKeyDown={(event) => keys(event, place)}
          >
            {t(TAB_NAMES[tab])}
          </button>
        ))}
      </div>
      {SETTINGS_TABS.map((tab) => {
        const isShown = isSearching || tab === active;
        return (
          // biome-ignore lint/a11y/useAriaPropsSupportedByRole: both of its roles have a name
          <div
            key={tab}
            tabIndex={isSearching ? undefined : 0}
            id={`settings-panel-${tab}`}
            role={isSearching ? 'group' : 'tabpanel'}
            aria-labelledby={`settings-tab-${tab}`}
            className={tab === entering && !isSearching ? 'sv-panel entering' : 'sv-panel'}
            hidden={!isShown}
          >
            {isSearching && <h2>{t(TAB_NAMES[tab])}</h2>}
            {isShown && (
              <SettingsSearchContext value={{ query, place: [t(TAB_NAMES[tab])] }}>
                {contents[tab]()}
              </SettingsSearchContext>
            )}
          </div>
        );
      })}
    </>
  );
}
