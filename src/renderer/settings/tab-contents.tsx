import type { ReactNode } from 'react';
import type { AppSettings } from '../../shared/settings/app-settings.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import type { updateSettings } from '../stores/settings-store.ts';
import { AccountSection } from './account/account-section.tsx';
import { HighlightCaptionsSection } from './capture/highlight-captions-section.tsx';
import { LiveCaptureSection } from './capture/live-capture-section.tsx';
import { VodsSection } from './capture/vods-section.tsx';
import { EditorSection } from './editor-section.tsx';
import { DiagnosticsSection } from './general/diagnostics-section.tsx';
import { LanguageSection } from './general/language-section.tsx';
import { OutputSection } from './general/output-section.tsx';
import { ThemesSection } from './general/themes-section.tsx';
import { PreviewOverlaySection } from './overlay/overlay-section.tsx';
import type { SettingsTab } from './settings-tabs.tsx';
import { ShortcutsSection } from './shortcuts/shortcuts-section.tsx';
import { SpeechSection } from './speech/speech-section.tsx';

interface TabContentsOptions {
  settings: AppSettings;
  update: typeof updateSettings;
  signIn: SignInStatus;
}

/** The sections of each tab, in their order. */
export const tabContents = ({ signIn, ...rows }: TabContentsOptions): Record<SettingsTab, () => ReactNode> => ({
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
      <HighlightCaptionsSection {...rows} />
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
});
