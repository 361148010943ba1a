import './toast-anywhere.css';
import { storeOf, useStore } from '../stores/store.ts';
import { Toast, type ToastNote } from '../widgets/toast.tsx';

const note = storeOf<ToastNote | null>(null);

/** Says something that outlives the screen it comes from. A new note takes the place of the last. */
export const tellAnywhere = note.emit;

/** Over whatever screen shows. */
export function ToastAnywhere() {
  const told = useStore(note);
  return (
    <div className="sv-toast-anywhere" aria-live="polite">
      {told && <Toast note={told} onDone={() => tellAnywhere(null)} />}
    </div>
  );
}
