import './settings.css';
import { useState } from 'react';
import type { AppSettings } from '../../shared/settings/app-settings.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { ManageSocialsLink } from '../frame/top-bar/manage-socials-link.tsx';
import { TopBar } from '../frame/top-bar/top-bar.tsx';
import { useSettings } from '../stores/settings-store.ts';
import { SearchField } from '../widgets/search-field.tsx';
import { useT } from '../words/use-t.ts';
import { settingsMessages } from './settings-messages.ts';
import { type SettingsTab, SettingsTabs } from './settings-tabs.tsx';
import { tabContents } from './tab-contents.tsx';

interface SettingsProps {
  /** As they were when the screen opened. */
  settings: AppSettings;
  signIn: SignInStatus;
}

export function Settings({ settings: first, signIn }: SettingsProps) {
  const t = useT();
  const [settings, update] = useSettings(first);
  const [query, setQuery] = useState('');
  const [tab, setTab] = useState<SettingsTab>('general');
  return (
    <>
      <TopBar screen="settings">
        <ManageSocialsLink />
      </TopBar>
      <main className={query.trim() ? 'sv-settings-page searching' : 'sv-settings-page'}>
        <SearchField label={t(settingsMessages.search)} value={query} onChange={setQuery} />
        <SettingsTabs
          active={tab}
          onSelect={(next) => {
            setTab(next);
            setQuery('');
          }}
          query={query}
          contents={tabContents({ settings, update, signIn })}
        />
        <p className="sv-no-match" role="status">
          {t(settingsMessages.noMatch, { query: query.trim() })}
        </p>
      </main>
    </>
  );
}
