/*
 * Chooses the one note about clips that a tile shows. A clip being saved goes before the receipt
 * of an earlier one, and a receipt goes before the warning that recording can't keep up. With none
 * of these, nothing is drawn.
 */
import { clipReceiptDismissAfterMs } from '../../../stores/settings-readings.ts';
import { useSettings } from '../../../stores/settings-store.ts';
import { useStore } from '../../../stores/store.ts';
import { useT } from '../../../words/use-t.ts';
import { ClipReceipt } from '../../clipping/clip-receipt.tsx';
import { beingSaved } from '../clip/being-saved.ts';
import { useClipping } from '../clip/clipping.tsx';
import { liveMessages } from '../live-messages.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { tileMessages } from './tile-messages.ts';

/**
 * For a receipt without an action; one with an action stays as long as the settings say.
 */
const WITHOUT_ACTION_MS = 4000;

/** How the stream's last clip goes, or why there can be none. */
export function TileNote({ stream }: { stream: LiveStream }) {
  const t = useT();
  const [settings] = useSettings();
  const isSaving = useStore(beingSaved).includes(stream.streamerId);
  const { receiptOver, closeReceipt, statusOf } = useClipping();
  const receipt = receiptOver(stream);
  if (isSaving) {
    return (
      <p role="status" className="sv-saving-clip">
        <span className="sv-spinner" />
        {t(liveMessages.savingClip)}
      </p>
    );
  }
  // The look and the time come from the settings, so a receipt waits until they are there.
  if (receipt && settings) {
    // The key gives each new receipt a fresh component, so nothing kept by the one before carries
    // over.
    return (
      <ClipReceipt
        key={receipt.key}
        receipt={receipt}
        look={settings.clipReceiptLook}
        stays={receipt.action ? clipReceiptDismissAfterMs(settings.clipReceiptSeconds) : WITHOUT_ACTION_MS}
        onDone={() => closeReceipt(stream)}
      />
    );
  }
  if (!statusOf(stream)?.struggling) return null;
  return (
    <p role="status" className="sv-too-slow">
      <b>{t(liveMessages.tooSlowToRecord)}</b>
      <span>{t(tileMessages.clipComesBack)}</span>
    </p>
  );
}
