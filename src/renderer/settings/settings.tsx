import type { AppSettings } from '../../shared/settings/app-settings.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { TopBar } from '../frame/top-bar/top-bar.tsx';

interface SettingsProps {
  /** As they were when the screen opened. */
  settings: AppSettings;
  signIn: SignInStatus;
}

export const Settings = (_first: SettingsProps) => (
  <>
    <TopBar screen="settings" />
    <main />
  </>
);
