import { currentAccounts, subscribe as followAccounts } from '../../stores/accounts-mirror.ts';
import { currentTemplates, followTemplates } from '../../stores/templates-mirror.ts';
import type { EditorStore } from './editor-store.ts';

/** Keeps the Editor's templates and account groups those of the main process. Answers how to end that. */
export function followKnownLooks({ set }: EditorStore): () => void {
  const takeTemplates = () => set({ templates: currentTemplates()?.templates ?? [] });
  const takeGroups = () => set({ groups: currentAccounts()?.groups ?? [] });
  takeTemplates();
  takeGroups();
  const stops = [followTemplates(takeTemplates), followAccounts(takeGroups)];
  return () => {
    for (const stop of stops) stop();
  };
}
