import './import-from-twitch.css';
import { useEffect, useRef } from 'react';
import { LoginButtons } from '../../sign-in/login-buttons.tsx';
import { SignInError } from '../../sign-in/sign-in-error.tsx';
import { SignInWait } from '../../sign-in/sign-in-wait.tsx';
import { useSignInStatus } from '../../stores/status-mirrors.ts';

interface ImportFromTwitchProps {
  small?: boolean;
  /** The user is back from the browser, whatever came of it. */
  onLinked?: () => void;
}

/** Links Twitch to the user's account, which opens the list of whom they follow there. */
export function ImportFromTwitch({ small = false, onLinked }: ImportFromTwitchProps) {
  const status = useSignInStatus();
  const linking = status?.state === 'signed-in' ? status.linking : undefined;
  const before = useRef(linking);
  useEffect(() => {
    if (before.current && !linking) onLinked?.();
    before.current = linking;
  }, [linking, onLinked]);
  return (
    <div className="sv-import-from-twitch">
      <LoginButtons providers={['twitch']} link compact={small} waitingFor={linking} />
      {linking ? <SignInWait /> : <SignInError status={status} />}
    </div>
  );
}
