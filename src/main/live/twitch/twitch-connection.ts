import type { AppWindow } from '../../../platform/app-window.ts';
import type { TwitchConnectionStatus } from '../../../shared/live/twitch-connection.ts';
import { buildSettings } from '../../build-settings.ts';
import { pushEvent } from '../../core/push-event.ts';
import { linkLogin, onLoginLinkedElsewhere } from '../../sign-in/link-login.ts';
import { sessionToken } from '../../sign-in/session.ts';
import { getSignInStatus, onSignInChange } from '../../sign-in/sign-in-status.ts';
import { cancelSignIn } from '../../sign-in/sign-out.ts';
import { TWITCH_WEB_CLIENT_ID } from '../sites/twitch-web.ts';
import { type TwitchToken, twitchTokenOf, validateTwitchToken } from './twitch-token.ts';

/** The user's Twitch login, as far as the account service lends it to this computer. */

/** A token that ends so soon is renewed before it is used. */
const RENEWED_MS = 60_000;
/** Without any token nobody would ask again. */
const AGAIN_MS = 60_000;

interface Held extends TwitchToken {
  /** For whom it was handed out: it goes with them. */
  readonly session: string;
}

let held: Held | null = null;
let status: TwitchConnectionStatus = { state: 'signed-out' };
/** A login that belongs to another account, as linking it has found out. */
let elsewhere = { owner: null as string | null, movable: false };
const signedInListeners = new Set<() => void>();
let again: NodeJS.Timeout | undefined;

export const currentTwitchStatus = () => status;

/** Called whenever the connection comes to stand. */
export const onTwitchSignedIn = (listener: () => void) => void signedInListeners.add(listener);

function publish(next: TwitchConnectionStatus) {
  if (JSON.stringify(next) === JSON.stringify(status)) return;
  const connects = next.state === 'signed-in' && status.state !== 'signed-in';
  status = next;
  pushEvent('twitchStatusChanged', status);
  if (connects) for (const listener of signedInListeners) listener();
}

function forget() {
  held = null;
  publish({ state: 'signed-out' });
}

/** Takes the token that comes with the sign-in. An answer that outlives its user counts for nothing. */
async function takeFromSignIn() {
  clearTimeout(again);
  const session = sessionToken();
  if (held && held.session !== session) forget();
  if (!session) return forget();
  try {
    const token = await twitchTokenOf(session);
    const user = token && (await validateTwitchToken(token.token));
    if (sessionToken() !== session) return;
    if (!token || !user) return forget();
    held = { ...token, session };
    const { login } = user;
    publish(
      token.importOnly ? { state: 'import-only', login, ...elsewhere } : { state: 'signed-in', login, viaSignIn: true },
    );
  } catch (error) {
    console.warn("[twitch] couldn't use the sign-in's Twitch:", error);
    if (held) return;
    clearTimeout(again);
    again = setTimeout(takeFromSignIn, AGAIN_MS);
    again.unref();
  }
}

/** From then on the connection follows the sign-in. */
export async function followSignIn() {
  let known = whose();
  onSignInChange(() => {
    const now = whose();
    if (now === known) return;
    known = now;
    void takeFromSignIn();
  });
  onLoginLinkedElsewhere((provider, owner, movable) => {
    if (provider !== 'twitch') return;
    elsewhere = { owner, movable };
    void takeFromSignIn();
  });
  await takeFromSignIn();
}

function whose(): string {
  const now = getSignInStatus();
  return now.state === 'signed-in' ? `${now.user.id} ${now.logins?.includes('twitch')}` : '';
}

export async function connectTwitch(window: AppWindow): Promise<TwitchConnectionStatus> {
  const signIn = getSignInStatus();
  if (signIn.state === 'signed-in' && signIn.logins?.includes('twitch')) await takeFromSignIn();
  if (status.state !== 'signed-in') await linkLogin('twitch', window);
  return status;
}

/** Stops a connection that waits for the user in the browser. */
export function cancelTwitchConnect() {
  const signIn = getSignInStatus();
  if (signIn.state === 'signed-in' && signIn.linking === 'twitch') cancelSignIn();
}

export function disconnectTwitch() {
  clearTimeout(again);
  cancelTwitchConnect();
  forget();
}

/** A token for Helix, renewed where it ends soon or must be a new one; null without a connection. */
export async function twitchAccessToken(force = false): Promise<string | null> {
  // One for imports alone ends just as soon.
  if (held && (force || held.expiresAt - Date.now() < RENEWED_MS)) await takeFromSignIn();
  return connection()?.token ?? null;
}

const connection = () => (held && !held.importOnly && held.session === sessionToken() ? held : null);

export const hasTwitchConnection = () => connection() !== null;

/** As whom Helix knows the application. */
export const twitchClientId = () => connection()?.clientId ?? buildSettings.twitchClient ?? TWITCH_WEB_CLIENT_ID;

/** What may read the follows of a login that belongs to another account, and nothing else. */
export const importOnlyToken = () => (held?.importOnly && held.session === sessionToken() ? held : null);
