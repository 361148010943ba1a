import type { Translator } from '../../../shared/words/translator.ts';
import type { ToastNote } from '../../widgets/toast.tsx';
import { commonMessages } from '../../words/common-messages.ts';

/** Reveals a saved file in the system's file manager. */
export const showAction = (path: string | null | undefined, t: Translator): NonNullable<ToastNote['action']> | null =>
  path ? { label: t(commonMessages.show), icon: 'i-folder', run: () => void strovia.showFile(path) } : null;
