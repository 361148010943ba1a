import { typedChannel } from '../../../shared/accounts/streamers.ts';
import type { SignInStatus } from '../../../shared/sign-in/sign-in-status.ts';

/** The channel of a user who signed in with the site that they stream on. */
export function ownChannel(status: SignInStatus | null) {
  if (status?.state !== 'signed-in') return null;
  const { provider, user } = status;
  if (provider !== 'twitch' && provider !== 'kick') return null;
  const found = typedChannel(provider === 'kick' ? `kick.com/${user.name}` : user.name);
  return found.ok ? { ...found, photo: user.image } : null;
}
