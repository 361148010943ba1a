import { z } from 'zod';
import { SIGN_IN_PROVIDERS, type SignInProvider } from '../../shared/sign-in/providers.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import type { FailureReason } from '../../shared/words/failure.ts';
import { event, request } from '../channel.ts';

const Provider = z.enum(SIGN_IN_PROVIDERS, 'unknown login');

export const signInRequests = {
  signInStatus: request<() => SignInStatus>('signin:status', [], { beforeSignIn: true }),
  signIn: request<(provider: SignInProvider) => SignInStatus>('signin:start', [Provider], { beforeSignIn: true }),
  signInCancel: request<() => void>('signin:cancel', [], { beforeSignIn: true }),
  signOut: request<() => void>('signin:signOut', [], { beforeSignIn: true }),
  signInLink: request<(provider: SignInProvider) => SignInStatus>('signin:link', [Provider]),
  signInTransfer: request<(provider: SignInProvider) => SignInStatus>('signin:transfer', [Provider]),
  signInTransferConfirm: request<() => SignInStatus>('signin:transferConfirm', []),
  signInUsername: request<(username: string) => SignInStatus>('signin:username', [z.custom<string>()]),
  signInUsernameSuggestion: request<() => string | null>('signin:usernameSuggestion', []),
  signInDeleteAccount: request<() => { ok: true } | { ok: false; reason: FailureReason }>('signin:deleteAccount', []),
};

export const signInEvents = {
  signInChanged: event<SignInStatus>()('signin:changed', 'onSignIn'),
};
