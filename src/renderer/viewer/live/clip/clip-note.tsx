import './clip-note.css';
import { useStore } from '../../../stores/store.ts';
import { Toast } from '../../../widgets/toast.tsx';
import { clipNote } from './under-way.ts';

/** Says what kept a clip from being saved or opened, on whatever screen the user is by then. */
export function ClipNote() {
  const note = useStore(clipNote);
  if (!note) return null;
  return (
    <div className="sv-clip-note">
      <Toast note={note} onDone={() => clipNote.emit(null)} />
    </div>
  );
}
