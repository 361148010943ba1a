import { type UnqueuedRender, UnqueuedRenderSchema } from '../../bridge/channels/render.ts';
import type { Project } from '../../shared/project/document.ts';
import { storedProject } from '../../shared/project/stored-project.ts';
import { recordsIn } from '../../shared/repair.ts';
import { createDocument } from '../core/document.ts';
import type { Handlers } from '../core/handlers.ts';
import { writeJsonFile } from '../core/json-file.ts';
import { inUserData } from '../core/user-data.ts';
import { registerMedia } from '../media/media-files.ts';

const file = () => inUserData('unqueued-renders.json');

/** Renders on their way to the queue, so that the next run can go on with them. */
const document = createDocument<UnqueuedRender[]>(
  file,
  (raw) => recordsIn(raw, 'renders', UnqueuedRenderSchema),
  (renders) =>
    writeJsonFile(file(), {
      version: 1,
      renders: renders.map((render) => ({ ...render, clip: storedProject(render.clip) })),
    }),
);

async function change(edit: (renders: UnqueuedRender[]) => UnqueuedRender[]) {
  await document.load();
  void document.keep(edit);
}

export const unqueuedRenderHandlers: Handlers<'unqueuedRenders' | 'keepUnqueued' | 'forgetUnqueued'> = {
  unqueuedRenders: async () => {
    const renders = await document.load();
    for (const { clip } of renders) registerMedia(clip.media);
    return renders;
  },
  keepUnqueued: (render) => change((renders) => [...renders, render]),
  forgetUnqueued: (id) => change((renders) => renders.filter((render) => render.id !== id)),
};

export const forgetAllUnqueued = () => change(() => []);

export const unqueuedClips = async (): Promise<Project[]> => (await document.load()).map(({ clip }) => clip);
