import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { pushEvent } from '../core/push-event.ts';

let status: SignInStatus = { state: 'signed-out' };
const listeners = new Set<() => void>();

export const getSignInStatus = () => status;

/** Called after every change; listeners read the status themselves. */
export const onSignInChange = (listener: () => void) => {
  listeners.add(listener);
};

export function publishSignInStatus(next: SignInStatus) {
  status = next;
  pushEvent('signInChanged', next);
  for (const listener of listeners) {
    try {
      listener();
    } catch (error) {
      console.error("[sign-in] a change's listener failed", error);
    }
  }
}
