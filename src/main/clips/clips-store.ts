import { isDeepStrictEqual } from 'node:util';
import {
  CLIPS_VERSION,
  type ClipRecord,
  type ClipsDocument,
  parseClipsDocument,
} from '../../shared/clips/clips-document.ts';
import { isRecord } from '../../shared/settings/repair.ts';
import { keepDamaged, readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { pushEvent } from '../core/push-event.ts';
import { inUserData } from '../core/user-data.ts';

/** The clip library, read on first use. */
let current: ClipsDocument | null = null;
let firstRead: Promise<void> | null = null;

const file = inUserData('clips.json');

export async function loadClips(): Promise<ClipsDocument> {
  firstRead ??= readClips().catch((error) => {
    firstRead = null;
    throw error;
  });
  await firstRead;
  return current as ClipsDocument;
}

async function readClips() {
  const raw = await readJsonFile(file);
  const stored = parseClipsDocument(raw);
  const isWhole = isRecord(raw) && Array.isArray(raw.clips) && raw.clips.length === stored.clips.length;
  if (raw !== undefined && !isWhole) await keepDamaged(file);
  current = stored;
}

export const findClip = async (id: string) => (await loadClips()).clips.find((clip) => clip.id === id);

/** Changes the library as it is by now. Nothing is told or saved when the answer holds the same clips. */
export async function changeClips(edit: (clips: readonly ClipRecord[]) => ClipRecord[]): Promise<void> {
  const { clips: before } = await loadClips();
  const clips = edit(before);
  if (clips.length === before.length && clips.every((clip, place) => clip === before[place])) return;
  current = { version: CLIPS_VERSION, clips };
  pushEvent('clipsChanged', current);
  writeJsonFile(file, current).catch((error) => console.error("[clip-list] couldn't save the clips:", error));
}

/** Gives some clips new values; those that have them already stay the same records. */
export const patchClips = (matches: (clip: ClipRecord) => boolean, patch: Partial<ClipRecord>): Promise<void> =>
  changeClips((clips) =>
    clips.map((clip) => {
      const changed = { ...clip, ...patch };
      return matches(clip) && !isDeepStrictEqual(changed, clip) ? changed : clip;
    }),
  );

export const patchClip = (id: string, patch: Partial<ClipRecord>) => patchClips((clip) => clip.id === id, patch);

/** The clips of a project that was rendered. */
export const markClipsRendered = (projectId: string) =>
  patchClips((clip) => clip.projectId === projectId, { renderedAt: Date.now() });
