/*
 * Maps the sign-in requests of the bridge to the functions that answer them; allHandlers spreads
 * this map into the one for the whole application.
 */
import type { signInRequests } from '../../bridge/channels/sign-in.ts';
import type { Handlers } from '../core/handlers.ts';
import { deleteAccount } from './delete-account.ts';
import { linkLogin } from './link-login.ts';
import { confirmTransfer, startTransfer } from './move-login.ts';
import { getSignInStatus } from './sign-in-status.ts';
import { cancelSignIn, signOut } from './sign-out.ts';
import { startSignIn } from './start-sign-in.ts';
import { setUsername, usernameSuggestion } from './username.ts';

/**
 * The type takes its keys from signInRequests, so a name here has to match a request declared
 * there.
 */
export const signInHandlers: Handlers<keyof typeof signInRequests> = {
  signInStatus: getSignInStatus,
  signIn: startSignIn,
  signInCancel: cancelSignIn,
  signOut,
  signInLink: linkLogin,
  signInTransfer: startTransfer,
  signInTransferConfirm: confirmTransfer,
  signInUsername: setUsername,
  signInUsernameSuggestion: usernameSuggestion,
  signInDeleteAccount: deleteAccount,
};
