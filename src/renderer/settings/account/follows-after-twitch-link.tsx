/*
 * Watches the sign-in and Twitch statuses together, and opens the dialog for managing streamers
 * when linking Twitch leads to a connection.
 */
import { useEffect, useState } from 'react';
import { useSignInStatus, useTwitchStatus } from '../../stores/status-mirrors.ts';
import { ManageStreamersDialog } from '../../streamers/manage-streamers-dialog.tsx';

/** Offers whom the user follows, once a Twitch login that was linked here has made that known. */
export function FollowsAfterTwitchLink() {
  const signIn = useSignInStatus();
  const twitch = useTwitchStatus();
  const [step, setStep] = useState<'idle' | 'waiting' | 'open'>('idle');
  const isLinking = signIn?.state === 'signed-in' && signIn.linking === 'twitch';
  const isConnected = twitch?.state === 'signed-in' || twitch?.state === 'import-only';
  useEffect(() => {
    // Twitch must be seen unconnected while linking, then connected: 'idle', 'waiting', 'open'. A
    // connection that was already there leaves the step at 'idle'.
    setStep((now) => {
      if (now === 'idle' && isLinking && !isConnected) return 'waiting';
      return now === 'waiting' && isConnected ? 'open' : now;
    });
  }, [isLinking, isConnected]);
  // Closing goes back to 'idle', so a later link can open it again.
  return step === 'open' && <ManageStreamersDialog onClose={() => setStep('idle')} />;
}
