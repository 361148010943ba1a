import { setTimeout as sleep } from 'node:timers/promises';
import { z } from 'zod';
import { isRecord, type Understood } from '../../../shared/repair.ts';
import { createDocument } from '../../core/document.ts';
import { writeJsonFile } from '../../core/json-file.ts';
import { inUserData } from '../../core/user-data.ts';
import { KnownCamSchema, PositionSchema } from './positions.ts';

/**
 * A face's vector as it is remembered, of length 1. Thousands of them are written with every choice, and more digits tell no
 * face from another.
 */
export const rememberedFace = (vector: Iterable<number>) =>
  Array.from(vector, (part) => Math.round(part * 10_000) / 10_000);

/** What the user's choices tell of one streamer. */
const StreamerMemorySchema = z.looseObject({
  /** The cams that were last kept. */
  chosen: z.array(KnownCamSchema),
  positions: z.array(PositionSchema),
  /** Vectors of the streamer's face, the oldest first. */
  faces: z.array(z.array(z.number()).transform(rememberedFace)),
  /** In ms since 1970. */
  updatedAt: z.number(),
});
export type StreamerMemory = z.infer<typeof StreamerMemorySchema>;

interface FacecamMemory {
  readonly version: 1;
  /** By the streamer's id. */
  readonly streamers: Readonly<Record<string, StreamerMemory>>;
}

const file = () => inUserData('facecam', 'streamers.json');
const document = createDocument(file, understandMemory, (memory) => writeJsonFile(file(), memory, 0));

/** Leaves out the streamers that cannot be read. */
function understandMemory(raw: unknown): Understood<FacecamMemory> {
  const stored = isRecord(raw) && isRecord(raw.streamers) ? Object.entries(raw.streamers) : undefined;
  const read = (stored ?? []).flatMap(([id, entry]) => {
    const { success, data } = StreamerMemorySchema.safeParse(entry);
    return success ? [[id, data] as const] : [];
  });
  return { value: { version: 1, streamers: Object.fromEntries(read) }, isWhole: read.length === stored?.length };
}

export async function streamerMemories(): Promise<[id: string, memory: StreamerMemory][]> {
  return Object.entries((await document.load()).streamers);
}

export async function streamerMemory(id: string): Promise<StreamerMemory | undefined> {
  const { streamers } = await document.load();
  return Object.hasOwn(streamers, id) ? streamers[id] : undefined;
}

/** Another program may hold the file for a moment, as a virus scanner does. */
const READ_AGAIN_MS = 1000;

/** Changes what is known of a streamer by now; an edit that answers nothing changes nothing. */
export async function changeStreamerMemory(
  id: string,
  edit: (memory: StreamerMemory | undefined) => StreamerMemory | undefined,
): Promise<void> {
  await document.load().catch(() => sleep(READ_AGAIN_MS).then(document.load));
  await document.keep((memory) => {
    const before = Object.hasOwn(memory.streamers, id) ? memory.streamers[id] : undefined;
    const after = edit(before);
    return after ? { ...memory, streamers: { ...memory.streamers, [id]: after } } : memory;
  });
}
