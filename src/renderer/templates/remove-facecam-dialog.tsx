import { Modal } from '../widgets/modal.tsx';
import { commonMessages } from '../words/common-messages.ts';
import { useT } from '../words/use-t.ts';
import { facecamRemovalMessages } from './facecam-removal-messages.ts';

interface RemoveFacecamDialogProps {
  /** The template's name. */
  name: string;
  /** How many clips lose their facecam; without it, the one that is open does. */
  count?: number;
  onCancel: () => void;
  onRemove: () => void;
}

/** Asks before a template that leaves no room for facecams takes them away. */
export function RemoveFacecamDialog({ name, count, onCancel, onRemove }: RemoveFacecamDialogProps) {
  const t = useT();
  return (
    <Modal
      title={t(facecamRemovalMessages.removeFacecam)}
      required
      footer={
        <>
          <button type="button" className="btn" onClick={onCancel}>
            {t(commonMessages.cancel)}
          </button>
          <button type="button" className="btn sv-main" data-autofocus onClick={onRemove}>
            {t(facecamRemovalMessages.removeAndApply)}
          </button>
        </>
      }
    >
      {count === undefined
        ? t(facecamRemovalMessages.onThisClip, { name })
        : t(facecamRemovalMessages.onClips, { name, count })}
    </Modal>
  );
}
