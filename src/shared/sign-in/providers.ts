/** The logins that an account can have, in the order in which they are listed everywhere. */
export const SIGN_IN_PROVIDERS = ['twitch', 'kick', 'google', 'discord'] as const;
export type SignInProvider = (typeof SIGN_IN_PROVIDERS)[number];

export const PROVIDER_NAMES: Readonly<Record<SignInProvider, string>> = {
  twitch: 'Twitch',
  kick: 'Kick',
  google: 'Google',
  discord: 'Discord',
};
