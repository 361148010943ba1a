import { isDeepStrictEqual } from 'node:util';
import { CLIPS_VERSION, type ClipRecord, parseClipsDocument } from '../../shared/clips/clips-document.ts';
import { createDocument } from '../core/document.ts';
import { pushEvent } from '../core/push-event.ts';
import { inUserData } from '../core/user-data.ts';

const library = createDocument(() => inUserData('clips.json'), parseClipsDocument);
library.onChange((clips) => pushEvent('clipsChanged', clips));

export const loadClips = library.load;

export const findClip = async (id: string) => (await loadClips()).clips.find((clip) => clip.id === id);

/** Changes the library as it is by now, and settles once that is on disk. The same clips are no change. */
export async function changeClips(edit: (clips: readonly ClipRecord[]) => ClipRecord[]): Promise<void> {
  await library.load();
  await library.keep((document) => {
    const clips = edit(document.clips);
    const isSame = clips.length === document.clips.length && clips.every((clip, at) => clip === document.clips[at]);
    return isSame ? document : { version: CLIPS_VERSION, clips };
  });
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
