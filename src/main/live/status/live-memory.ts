import { z } from 'zod';
import { readJsonFile, writeJsonFile } from '../../core/json-file.ts';
import { inUserData } from '../../core/user-data.ts';
import { currentLiveStatus, lastLiveTimes, recall, recallLastLive } from './known-status.ts';

/** After a short break the page shows at once who was live; later that would only mislead. */
const COUNTS_MS = 5 * 60_000;

const file = () => inUserData('live-memory.json');

const Time = z.number().nullable();
const Text = z.string().nullable();
const MemorySchema = z.object({
  version: z.literal(1),
  savedAt: z.number(),
  status: z.record(
    z.string(),
    z.object({
      live: z.boolean(),
      avatarUrl: Text,
      viewers: Time,
      category: Text,
      title: Text,
      startedAt: Time,
      lastLiveAt: Time,
    }),
  ),
  lastCategory: z.record(z.string(), z.string()),
  lastAvatar: z.record(z.string(), z.string()),
  /** Epoch ms by the streamers' ids. */
  lastLive: z.record(z.string(), z.number()).default({}),
});

export async function loadLiveMemory() {
  const { success, data } = MemorySchema.safeParse(await readJsonFile(file()));
  if (!success) return;
  recallLastLive(data.lastLive);
  const age = Date.now() - data.savedAt;
  if (age >= 0 && age <= COUNTS_MS) recall(data);
}

/** The quit waits for documents that are being written. */
export function saveLiveMemoryAtQuit() {
  const { status, check } = currentLiveStatus();
  const { lastCategory, lastAvatar } = check;
  const memory = { version: 1, savedAt: Date.now(), status, lastCategory, lastAvatar, lastLive: lastLiveTimes() };
  writeJsonFile(file(), memory).catch((error) => console.warn("[live] couldn't remember who is live:", error));
}
