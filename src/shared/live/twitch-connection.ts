/** Whether the application may ask Twitch on the user's behalf. */
export type TwitchConnectionStatus =
  | { readonly state: 'signed-out' }
  /** The user types the code on Twitch's page. */
  | { readonly state: 'waiting'; readonly userCode: string; readonly verificationUri: string }
  | {
      readonly state: 'signed-in';
      readonly login: string;
      /** It is the signed-in account's own Twitch login. */
      readonly viaSignIn: boolean;
    }
  | { readonly state: 'import-only'; readonly login: string; readonly owner: string | null; readonly movable: boolean };
