import type { AppSettings } from '../../shared/settings/app-settings.ts';
import { EncoderRow } from '../settings/machine/encoder-row.tsx';
import { RendersGoTo } from '../settings/renders-go-to.tsx';
import { ModelRow } from '../settings/speech/model-row.tsx';
import { SignedInAs } from '../sign-in/signed-in-as.tsx';
import { SocialAccounts } from '../socials/social-accounts.tsx';
import { useAccounts } from '../stores/accounts-mirror.ts';
import { useGpuRenderer } from '../stores/gpu-renderer.ts';
import { updateSettings } from '../stores/settings-store.ts';
import { useSystemInfo } from '../stores/system-info.ts';
import { ImportFromTwitch } from '../streamers/import/import-from-twitch.tsx';
import { ImportStreamers } from '../streamers/import/import-streamers.tsx';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { setupMessages } from './setup-messages.ts';
import type { Step } from './setup-steps.ts';
import { WhatStroviaDoes } from './what-strovia-does.tsx';

interface SetupStepProps {
  step: Step;
  settings: AppSettings;
  /** The step with the output folder was left out. */
  fromAccount: boolean;
  /** Enter in an empty field leads on. */
  onDone: () => void;
}

export function SetupStep({ step, settings, fromAccount, onDone }: SetupStepProps) {
  const t = useT();
  const accounts = useAccounts();
  const system = useSystemInfo();
  const gpuRenderer = useGpuRenderer();
  const folder = <RendersGoTo settings={settings} update={updateSettings} />;
  switch (step) {
    case 'welcome':
      return (
        <>
          <WhatStroviaDoes captureSeconds={settings.captureSeconds} />
          <SignedInAs />
        </>
      );
    case 'twitch':
      return (
        <section className="sv-setup-twitch" aria-label="Twitch">
          <Icon name="brand-twitch" />
          <ImportFromTwitch />
        </section>
      );
    case 'streamers':
      return (
        <form
          onSubmit={(event) => {
            event.preventDefault();
            onDone();
          }}
        >
          <ImportStreamers />
        </form>
      );
    case 'socials':
      return (
        accounts && (
          <>
            <div className="sv-card">{folder}</div>
            <SocialAccounts accounts={accounts} outputFolder={settings.outputFolder} />
          </>
        )
      );
    case 'performance':
      return (
        system && (
          <section className="sv-card" aria-label={t(setupMessages.setup)}>
            <ModelRow settings={settings} update={updateSettings} system={system} inSetup />
            {fromAccount && folder}
            <EncoderRow settings={settings} update={updateSettings} system={system} gpuRenderer={gpuRenderer} />
          </section>
        )
      );
  }
}
