import type { Handlers } from '../core/handlers.ts';
import { getSignInStatus } from './sign-in-status.ts';

export const signInHandlers: Handlers<'signInStatus'> = {
  signInStatus: getSignInStatus,
};
