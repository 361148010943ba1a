import { groupsWithMembers } from '../../../shared/accounts/groups.ts';
import { usedMediaIds } from '../../../shared/edits/relink-media.ts';
import { projectLength } from '../../../shared/project/queries.ts';
import { currentAccounts } from '../../stores/accounts-mirror.ts';
import { settingsNow } from '../../stores/settings-store.ts';
import type { Editor } from '../controller/editor.ts';
import { queueRender } from './queue-render.ts';
import { renderTargets } from './render-targets.ts';

/** Renders the open clip, and first asks whatever there is to ask. Answers whether it applied. */
export function startRender(editor: Editor): boolean {
  const { base, design, missing, choosingRender, givingWay } = editor.now();
  const accounts = currentAccounts();
  const clip = base?.present;
  if (!accounts || !clip) {
    editor.set({ renderWanted: true });
    return true;
  }
  if (design || choosingRender || projectLength(clip) === 0) return false;
  // A second press before the next clip is there means the same file.
  if (clip === givingWay) return true;

  const used = usedMediaIds(clip);
  if (missing.some((id) => used.has(id))) editor.set({ missingShown: 'render' });
  else if (settingsNow()?.nameBeforeRender || groupsWithMembers(accounts).length > 0)
    editor.set({ choosingRender: true });
  else void queueRender(editor, renderTargets(accounts, clip, [null]));
  return true;
}
