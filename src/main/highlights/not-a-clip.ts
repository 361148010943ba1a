import type { NotAClipSaid } from '../../bridge/channels/highlights.ts';
import type { HighlightSpan } from '../../shared/highlights/not-a-clip.ts';
import type { HighlightsKey } from '../../shared/links/vod-ids.ts';
import { sessionToken } from '../sign-in/session.ts';
import { createNotAClipApi } from './client/highlights-api.ts';
import { createServiceRequester } from './client/service-requester.ts';

const api = createNotAClipApi(createServiceRequester({ token: sessionToken }));

/** What is being told of each highlight: whoever takes something back says so after having said it. */
const telling = new Map<string, Promise<void>>();

export async function tellNotAClip(key: HighlightsKey, { start, end }: HighlightSpan, said: NotAClipSaid) {
  const highlight = `${key} ${start} ${end}`;
  const before = telling.get(highlight);
  const tell = async () => {
    await before;
    try {
      await (said === 'undo' ? api.undo(key, { start, end }) : api.set(key, { start, end, ...said }));
    } catch (error) {
      console.warn(`[highlights] ${key}: "Not a clip" couldn't be told:`, error);
    }
  };
  const mine = tell();
  telling.set(highlight, mine);
  await mine;
  if (telling.get(highlight) === mine) telling.delete(highlight);
}
