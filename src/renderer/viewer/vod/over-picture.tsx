import type { Site } from '../../../shared/links/site-hosts.ts';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import { useSettings } from '../../stores/settings-store.ts';
import { Toast } from '../../widgets/toast.tsx';
import { ClipReceipt } from '../clipping/clip-receipt.tsx';
import { NotAClipNote } from '../highlights/note/not-a-clip-note.tsx';
import { SavingStatus } from './moments/saving-status.tsx';
import type { useSaving } from './moments/use-saving.ts';
import type { SaveBatch } from './moments/vod-moment.ts';
import type { useHighlights } from './review/use-highlights.ts';

/** A receipt that offers nothing needs no more time. */
const BARE_RECEIPT_MS = 4000;

interface OverPictureProps {
  vodId: VodId;
  site: Site;
  batch: SaveBatch | null;
  saving: ReturnType<typeof useSaving>;
  reviewed: ReturnType<typeof useHighlights>;
}

/** What is said over the picture: of clips that are saved, and of highlights that are none. */
export function OverPicture({ vodId, site, batch, saving, reviewed: { captions, passing } }: OverPictureProps) {
  const [settings] = useSettings();
  const { note, receipt } = saving;
  return (
    <>
      {note && <Toast note={note} onDone={saving.clearNote} />}
      {receipt && (
        <div className="sv-vod-receipt">
          <ClipReceipt
            key={receipt.key}
            receipt={receipt}
            look={settings?.clipReceiptLook ?? 'pill'}
            stays={receipt.action ? (settings?.clipReceiptSeconds ?? 30) * 1000 || null : BARE_RECEIPT_MS}
            onDone={saving.closeReceipt}
          />
        </div>
      )}
      {batch && <SavingStatus vodId={vodId} site={site} batch={batch} />}
      {passing.note && (
        <NotAClipNote
          key={passing.note.highlight.time}
          captions={captions.isOn}
          thanked={passing.note.thanked}
          onReason={passing.say}
          onSend={passing.send}
          onUndo={() => passing.undo?.()}
          onClose={passing.closeNote}
        />
      )}
    </>
  );
}
