import { hashFor, screenHref } from '../routes/routes.ts';

/** Where the user left the VOD that was open last. It is forgotten with the page. */
interface VodPlace {
  vodId: string;
  /** Seconds; 0 for none. */
  time: number;
}

const KEY = 'strovia.viewer.lastVod';
const VERSION = 1;

function parsePlace(value: unknown): VodPlace | null {
  if (typeof value !== 'object' || value === null) return null;
  const { version, vodId, time } = value as Record<string, unknown>;
  if (version !== VERSION || typeof vodId !== 'string' || !vodId) return null;
  return { vodId, time: typeof time === 'number' && Number.isFinite(time) && time > 0 ? time : 0 };
}

/** Without storage nothing is remembered. */
function inStorage<Result>(use: (storage: Storage) => Result): Result | null {
  try {
    return use(sessionStorage);
  } catch {
    return null;
  }
}

export const lastVod = () => inStorage((storage) => parsePlace(JSON.parse(storage.getItem(KEY) ?? 'null')));

export function keepVod(vodId: string, time: number) {
  inStorage((storage) => storage.setItem(KEY, JSON.stringify({ version: VERSION, vodId, time })));
}

export function forgetVod() {
  inStorage((storage) => storage.removeItem(KEY));
}

/** The time to go on from when the VOD is opened again. */
export const placeFor = (vodId: string, place: VodPlace | null) =>
  place?.vodId === vodId && place.time > 0 ? place.time : null;

/** Leads back to the VOD that was left, until the live Viewer is opened. */
export const viewerTabHref = (onViewer: boolean, place: VodPlace | null) =>
  place && !onViewer ? screenHref('viewer', { vod: place.vodId }) : hashFor('viewer');
