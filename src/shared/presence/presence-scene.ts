import { z } from 'zod';

const PRESENCE_STREAMS_MAX = 6;

/** What the user's Discord profile may say of them. */
export const PresenceSceneSchema = z.discriminatedUnion('kind', [
  z.object({ kind: z.literal('watching'), streams: z.int().min(1).max(PRESENCE_STREAMS_MAX) }),
  z.object({ kind: z.literal('editing') }),
  z.object({ kind: z.literal('creating') }),
]);
export type PresenceScene = z.infer<typeof PresenceSceneSchema>;
