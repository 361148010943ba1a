import { useSignInStatus, useTwitchStatus } from '../stores/status-mirrors.ts';

/** Whether the user's Twitch is known: then there is nothing left to link. */
export function useHasTwitch(): boolean {
  const signIn = useSignInStatus();
  const twitch = useTwitchStatus();
  if (twitch?.state === 'signed-in' || twitch?.state === 'import-only') return true;
  return signIn?.state === 'signed-in' && (signIn.provider === 'twitch' || signIn.logins?.includes('twitch') === true);
}
