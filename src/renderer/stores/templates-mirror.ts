import type { TemplatesDocument } from '../../shared/templates/templates-document.ts';
import { mirror } from './mirror.ts';
import { useStore } from './store.ts';

const read = async (take: (templates: TemplatesDocument) => void) => {
  try {
    take(await strovia.listTemplates());
  } catch (error) {
    console.error('[templates] reading the templates failed', error);
  }
};

const store = mirror<TemplatesDocument>(
  (hear) =>
    strovia.onSyncedChanges(({ templates }) => {
      if (templates) void read(hear);
    }),
  () => strovia.listTemplates(),
);

/** The document of this moment, and a way to follow it outside of components. */
export const { current: currentTemplates, subscribe: followTemplates } = store;

/** Shows the document that the main process answered to a change. */
export const showTemplates = store.emit;

export const useTemplates = () => useStore(store);
