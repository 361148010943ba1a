import { z } from 'zod';
import type { HighlightsKey } from '../../shared/links/vod-ids.ts';
import { createDocument } from '../core/document.ts';
import { inUserData } from '../core/user-data.ts';

const KEPT_MS = 90 * 24 * 3_600_000;
const MOST_KEPT = 500;

const StoppedSchema = z.object({
  version: z.literal(1),
  /** When each was stopped, in ms since 1970. */
  stopped: z.record(z.string(), z.number()),
});
type Stopped = z.infer<typeof StoppedSchema>;

/** The newest, and none that is too old. */
export function keptStops({ stopped }: Stopped, now: number): Stopped {
  const kept = Object.entries(stopped)
    .filter(([, at]) => now - at < KEPT_MS)
    .sort(([, one], [, other]) => other - one)
    .slice(0, MOST_KEPT);
  return { version: 1, stopped: Object.fromEntries(kept) };
}

const document = createDocument(
  () => inUserData('highlights-stopped.json'),
  (raw) => {
    const { success, data } = StoppedSchema.safeParse(raw);
    return { value: keptStops(success ? data : { version: 1, stopped: {} }, Date.now()), isWhole: success };
  },
);

let isLoaded = false;

/** A file that can't be read now is read at the next try; until then nothing counts as stopped. */
async function load() {
  if (isLoaded) return;
  try {
    await document.load();
    isLoaded = true;
  } catch (error) {
    console.warn("[highlights] the stopped VODs couldn't be read:", error);
  }
}

/** The VODs whose highlights the user didn't want to be looked for. They are waited for before anything asks. */
export const stoppedVods = {
  load,
  has: (key: HighlightsKey) => isLoaded && key in document.now().stopped,
  add: (key: HighlightsKey) => {
    if (!isLoaded) return;
    void document.keep((now) => keptStops({ ...now, stopped: { ...now.stopped, [key]: Date.now() } }, Date.now()));
  },
  delete: (key: HighlightsKey) => {
    if (!isLoaded || !(key in document.now().stopped)) return;
    void document.keep((now) => {
      const { [key]: _, ...stopped } = now.stopped;
      return keptStops({ ...now, stopped }, Date.now());
    });
  },
};
