import type { AppWindow } from '../../../platform/app-window.ts';
import type { Shell } from '../../../platform/shell.ts';
import { translate } from '../../core/translate.ts';
import { closingMessages } from './closing-messages.ts';
import { hangingMessages } from './hanging-messages.ts';

/**
 * Offers to close a window whose page has stopped answering: its own close button does nothing then. The question
 * goes away when the page answers again.
 */
export function offerToCloseHangingPage(shell: Shell, window: AppWindow) {
  let isAsking = false;
  window.on('hanging', async () => {
    if (isAsking) return;
    isAsking = true;
    const recovered = new AbortController();
    const stop = window.on('answering', () => recovered.abort());
    const question = {
      message: translate(hangingMessages.title),
      detail: translate(hangingMessages.detail),
      buttons: [translate(closingMessages.closeAnyway), translate(closingMessages.keepOpen)],
      defaultButton: 1,
      cancelButton: 1,
    };
    const { button } = await shell.showMessage(question, undefined, recovered.signal);
    stop();
    isAsking = false;
    if (button === 0) await window.destroy();
  });
}
