import { explainFailure, failureReason } from '../../../shared/words/failure.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import type { ToastNote } from '../../widgets/toast.tsx';
import { current } from '../../words/language-store.ts';
import { pageTranslator } from '../../words/use-t.ts';
import type { EditorStore } from './editor-store.ts';

export interface NoteFacts {
  toast: ToastNote | null;
}

export const NOTES: NoteFacts = { toast: null };

/** Says things in the language of this moment, outside of components. */
export const words = (): Translator => pageTranslator(current() ?? 'en');

/** The one toast over the workspace; each new one takes the place of the last. */
export interface Notes {
  notify(text: string): void;
  /** The text, followed by what the user can do about an error of this kind, unless the text says it. */
  notifyFailed(text: string, error?: unknown): void;
}

export function notes({ set }: EditorStore): Notes {
  let key = 0;
  const show = (text: string, failed: boolean) => {
    key += 1;
    set({ toast: { key, text, failed } });
  };
  return {
    notify: (text) => show(text, false),
    notifyFailed: (text, error) =>
      show(error === undefined ? text : explainFailure(words(), text, failureReason(error)), true),
  };
}
