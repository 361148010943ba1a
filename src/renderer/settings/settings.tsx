import './settings.css';
import { useState } from 'react';
import type { AppSettings } from '../../shared/settings/app-settings.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { ManageSocialsLink } from '../frame/top-bar/manage-socials-link.tsx';
import { TopBar } from '../frame/top-bar/top-bar.tsx';
import { useSettings } from '../stores/settings-store.ts';
import { SearchField } from '../widgets/search-field.tsx';
import { useT } from '../words/use-t.ts';
import { AccountSection } from './account/account-section.tsx';
import { LiveCaptureSection } from './capture/live-capture-section.tsx';
import { VodsSection } from './capture/vods-section.tsx';
import { EditorSection } from './editor-section.tsx';
import { DiagnosticsSection } from './general/diagnostics-section.tsx';
import { LanguageSection } from './general/language-section.tsx';
import { OutputSection } from './general/output-section.tsx';
import { ThemesSection } from './general/themes-section.tsx';
import { PreviewOverlaySection } from './overlay/overlay-section.tsx';
import { settingsMessages } from './settings-messages.ts';
import { type SettingsTab, SettingsTabs } from './settings-tabs.tsx';
import { ShortcutsSection } from './shortcuts/shortcuts-section.tsx';
import { SpeechSection } from './speech/speech-section.tsx';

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
  const rows = { settings, update };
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
          contents={{
            general: () => (
              <>
                <LanguageSection />
                <ThemesSection {...rows} />
                <OutputSection {...rows} />
                <DiagnosticsSection {...rows} />
              </>
            ),
            account: () => <AccountSection status={signIn} />,
            capture: () => (
              <>
                <LiveCaptureSection {...rows} />
                <VodsSection {...rows} />
              </>
            ),
            editor: () => (
              <>
                <EditorSection {...rows} />
                <PreviewOverlaySection {...rows} />
                <SpeechSection {...rows} />
              </>
            ),
            shortcuts: () => <ShortcutsSection {...rows} />,
          }}
        />
        <p className="sv-no-match" role="status">
          {t(settingsMessages.noMatch, { query: query.trim() })}
        </p>
      </main>
    </>
  );
}
