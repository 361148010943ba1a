import type { SignInProvider } from './providers.ts';

export interface AccountUser {
  readonly id: string;
  readonly name: string;
  readonly email: string;
  /** The address of the user's picture. */
  readonly image: string | null;
  /** As the user typed it; null until one is chosen. */
  readonly username: string | null;
}

/** What happens to an account while its user is signed in; gone with the next thing that happens. */
export interface AccountEvent {
  /** Another account is signing in, in the browser. */
  readonly switchingTo?: SignInProvider;
  /** A login is being linked, or moved here, in the browser. */
  readonly linking?: SignInProvider;
  /** In the language of the interface. */
  readonly error?: string;
  /** The error is a breakdown that is worth another try: no refusal, no cancellation. */
  readonly failed?: true;
  /** This login belongs to another account and can be moved here. */
  readonly linkConflict?: SignInProvider;
  /** The other account has let go of this login: the user confirms the move. */
  readonly transfer?: SignInProvider;
}

export type SignInStatus =
  | ({ readonly state: 'signed-out' } & Pick<AccountEvent, 'error' | 'failed'>)
  /** For the browser, at a first sign-in. */
  | { readonly state: 'waiting'; readonly provider: SignInProvider }
  | ({
      readonly state: 'signed-in';
      readonly user: AccountUser;
      /** The login used; absent when it cannot be told. */
      readonly provider?: SignInProvider;
      /** All that are linked to the account. */
      readonly logins?: readonly SignInProvider[];
    } & AccountEvent);
