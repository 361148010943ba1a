/*
 * Fetches what others share soon after the start, after changes to accounts or sign-in, and every
 * six hours.
 */
import { addAccountsListener } from '../../accounts/accounts-store.ts';
import { sessionToken } from '../../sign-in/session.ts';
import { onSignInChange } from '../../sign-in/sign-in-status.ts';
import { fetchSharedLayouts, forgetSharedLayouts } from './fetch-layouts.ts';

const REFRESH_MS = 6 * 60 * 60 * 1000;

let timer: NodeJS.Timeout | undefined;

/**
 * One timer serves all callers: a later call replaces the waiting one, so a burst of changes ends
 * in one fetch.
 */
function askIn(delay: number) {
  clearTimeout(timer);
  timer = setTimeout(fetchSharedLayouts, delay).unref();
}

/** Keeps at hand what others know of the user's streamers. */
export function startLayoutSync() {
  addAccountsListener(() => askIn(3000));
  onSignInChange(() => {
    if (!sessionToken()) forgetSharedLayouts();
    askIn(1000);
  });
  setInterval(fetchSharedLayouts, REFRESH_MS).unref();
  askIn(1000);
}
