import { switchAccountsOwner } from '../accounts/accounts-store.ts';
import { changeSettings } from '../core/settings.ts';
import { devSetting } from '../dev-settings.ts';
import { getSignInStatus, publishSignInStatus } from './sign-in-status.ts';

export const isSignedIn = () => getSignInStatus().state === 'signed-in';

/** Work on the screens behind the sign-in begins at Home. */
export async function restoreSignIn() {
  const username = devSetting('STROVIA_SIGN_IN');
  if (!username) return;
  await switchAccountsOwner(username);
  await changeSettings({ setupDone: true });
  const user = { id: username, name: username, email: `${username}@example.com`, image: null, username };
  publishSignInStatus({ state: 'signed-in', user, provider: 'twitch', logins: ['twitch'] });
}
