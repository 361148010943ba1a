import { startHistory } from '../../../shared/edits/history.ts';
import { makeCaptions } from '../captions/make-captions.ts';
import { createEditor } from '../controller/editor.ts';
import { followVideos } from '../facecams/search-videos.ts';
import { bringToQueue } from './bring-to-queue.ts';

let hasResumed = false;

/** Goes on with the renders that the last page left, as if the user had just left their Editors. */
export async function resumeRenders(userId: string) {
  if (hasResumed) return;
  hasResumed = true;
  const renders = await strovia.unqueuedRenders();
  if (renders.length === 0) return;
  const [{ templates }, { groups }] = await Promise.all([strovia.listTemplates(), strovia.getAccounts()]);
  for (const render of renders) {
    const editor = createEditor(userId);
    const stop = followVideos(editor);
    editor.set({ base: startHistory(render.clip), saved: render.clip, templates, groups });
    if (render.isHeard) void makeCaptions(editor);
    void bringToQueue(editor, render);
    stop();
    editor.set({ hasEnded: true });
  }
}
