import { type Layout, layoutKey, readLayout } from '../../../shared/facecams/layout.ts';
import { isRecord } from '../../../shared/repair.ts';
import { accountsNow } from '../../accounts/accounts-store.ts';
import { askService } from '../../sign-in/ask-service.ts';
import { sessionToken } from '../../sign-in/session.ts';
import { trainingAllowed } from '../../training/training-allowed.ts';

const MOST_STREAMERS = 200;
const LIMIT_MS = 15_000;

/** What others know of the user's streamers, by their channels. */
let layouts: ReadonlyMap<string, Layout> = new Map();
let isAsking = false;

/** Whoever shares what they know may use what others share. */
export const facecamSamplesAllowed = () => trainingAllowed() && sessionToken() !== null;

export function forgetSharedLayouts() {
  layouts = new Map();
}

/** Whatever goes wrong, what is known stays. */
export async function fetchSharedLayouts() {
  const token = sessionToken();
  const streamers = accountsNow()
    .streamers.slice(0, MOST_STREAMERS)
    .map(({ platform, channel }) => ({ platform, channel }));
  if (!facecamSamplesAllowed() || isAsking || streamers.length === 0) return;
  isAsking = true;
  try {
    const answer = await askService('/v1/layouts/query', { token, json: { streamers }, limit: LIMIT_MS });
    if (!answer.ok) return;
    const said: unknown = await answer.json();
    const known = isRecord(said) && isRecord(said.layouts) ? Object.entries(said.layouts) : [];
    if (sessionToken() === token) layouts = new Map(known.map(([key, layout]) => [key, readLayout(layout)]));
  } catch {
    // The next trigger asks again.
  } finally {
    isAsking = false;
  }
}

/** What others know of a streamer. */
export function sharedLayout(streamerId: string): Layout | undefined {
  if (!facecamSamplesAllowed()) return undefined;
  const streamer = accountsNow().streamers.find(({ id }) => id === streamerId);
  return streamer && layouts.get(layoutKey(streamer));
}

/** The faces that others know, of each of the user's streamers. */
export function faceReferences(): { id: string; refs: readonly number[][] }[] {
  return accountsNow().streamers.flatMap(({ id }) => {
    const refs = sharedLayout(id)?.faces ?? [];
    return refs.length > 0 ? [{ id, refs }] : [];
  });
}
