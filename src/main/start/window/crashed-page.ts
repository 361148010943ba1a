import type { AppWindow } from '../../../platform/app-window.ts';
import type { Shell } from '../../../platform/shell.ts';
import { translate } from '../../core/translate.ts';
import { forgetAllUnqueued } from '../../render/unqueued-renders.ts';
import { startMessages } from '../start-messages.ts';
import { crashedMessages } from './crashed-messages.ts';

/** A page that crashes again so soon would go on like that. */
const SOON_MS = 60_000;

/** Loads a crashed page again; when that helps for no longer than a moment, the user decides. */
export function reviveCrashedPage(shell: Shell, window: AppWindow) {
  let last = Number.NEGATIVE_INFINITY;
  let isAsking = false;
  window.on('crashed', async () => {
    const isFirst = performance.now() - last > SOON_MS;
    last = performance.now();
    if (isAsking) return;
    if (isFirst) return window.reload().catch(() => {});

    isAsking = true;
    // It may be one of these that no page survives.
    forgetAllUnqueued().catch(() => {});
    await window.clear().catch(() => {});
    const question = {
      message: translate(crashedMessages.title),
      detail: translate(crashedMessages.detail),
      buttons: [translate(startMessages.quit), translate(crashedMessages.tryAgain)],
      defaultButton: 1,
    };
    const { button } = await shell.showMessage(question, window);
    isAsking = false;
    if (button === 0) await window.destroy();
    else await window.reload().catch(() => {});
  });
}
