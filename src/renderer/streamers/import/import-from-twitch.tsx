import './import-from-twitch.css';
import { LoginButtons } from '../../sign-in/login-buttons.tsx';
import { SignInError } from '../../sign-in/sign-in-error.tsx';
import { SignInWait } from '../../sign-in/sign-in-wait.tsx';
import { useSignInStatus } from '../../stores/status-mirrors.ts';

/** Links Twitch to the user's account, which opens the list of whom they follow there. */
export function ImportFromTwitch({ small = false }: { small?: boolean }) {
  const status = useSignInStatus();
  const linking = status?.state === 'signed-in' ? status.linking : undefined;
  return (
    <div className="sv-import-from-twitch">
      <LoginButtons providers={['twitch']} link compact={small} waitingFor={linking} />
      {linking ? <SignInWait /> : <SignInError status={status} />}
    </div>
  );
}
