import { GateScreen } from '../frame/gates/gate-screen.tsx';
import { updateSettings } from '../frame/stores/settings-store.ts';
import { useT } from '../words/use-t.ts';
import { setupMessages } from './setup-messages.ts';

/** What a new user settles before the first clip. */
export function Setup() {
  const t = useT();
  return (
    <GateScreen title={t(setupMessages.welcome)}>
      <button type="button" className="btn sv-main sv-large" onClick={() => updateSettings({ setupDone: true })}>
        {t(setupMessages.finish)}
      </button>
    </GateScreen>
  );
}
