import { storeOf } from '../../../stores/store.ts';
import type { ToastNote } from '../../../widgets/toast.tsx';

/** What becomes of clips also when the Viewer is left before they are saved. */

/** Whose last seconds are being saved, by streamer id. */
export const beingSaved = storeOf<readonly string[]>([]);

export const clipNote = storeOf<ToastNote | null>(null);
