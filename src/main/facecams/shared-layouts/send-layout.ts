import { accountsNow } from '../../accounts/accounts-store.ts';
import { devSetting } from '../../dev-settings.ts';
import { askService } from '../../sign-in/ask-service.ts';
import { sessionToken } from '../../sign-in/session.ts';
import { streamerMemory } from '../memory/streamer-memory.ts';
import { facecamSamplesAllowed } from './fetch-layouts.ts';
import { layoutOf } from './layout-of.ts';

/** Choices often come in a row. */
const DELAY_MS = 30_000;
const LIMIT_MS = 15_000;

const pending = new Map<string, NodeJS.Timeout>();

/** Shares what is known of a streamer, once nothing has been added to it for a while. */
export function scheduleLayoutSend(streamerId: string) {
  const token = sessionToken();
  if (!token || !facecamSamplesAllowed()) return;
  clearTimeout(pending.get(streamerId));
  const send = () => {
    pending.delete(streamerId);
    sendLayout(token, streamerId).catch((error) => console.warn('[layouts] not sent:', error));
  };
  pending.set(streamerId, setTimeout(send, Number(devSetting('STROVIA_LAYOUT_DELAY_MS') ?? DELAY_MS)).unref());
}

async function sendLayout(token: string, streamerId: string) {
  const memory = await streamerMemory(streamerId);
  const streamer = accountsNow().streamers.find(({ id }) => id === streamerId);
  // Only in the name of the user who made the choice.
  if (!memory || !streamer || !facecamSamplesAllowed() || sessionToken() !== token) return;
  const layout = layoutOf(memory);
  if (layout.positions.length === 0 && layout.faces.length === 0) return;
  const { platform, channel } = streamer;
  const json = { streamer: { platform, channel }, ...layout };
  const { ok, status } = await askService('/v1/layouts', { method: 'PUT', token, json, limit: LIMIT_MS });
  if (!ok) console.warn(`[layouts] refused: ${status}`);
}
