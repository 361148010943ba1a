import type { AppWindow } from '../../platform/app-window.ts';
import { chooseFiles as ask } from '../../platform/desktop/choose-files.ts';
import type { FileRequest } from '../../platform/desktop/file-chooser.ts';
import type { PortalError } from '../../platform/desktop/file-portal.ts';
import { devSetting, settingsEnvironment } from '../dev-settings.ts';
import { trackUsage, trackUsageOnce } from '../reports/track-usage.ts';

/** Nobody finds the close button of a dialog sooner: it is one that the desktop could not show. */
const QUICK_CLOSE_MS = 1000;
/** Desktops give the focus back by themselves, some a little late. */
const REFOCUS_MS = 300;

let openPickers = 0;

/**
 * Asks the user for files or a folder; none when they cancel. The picker's name ("new-clip") tells in reports and
 * logs what was asked for.
 */
export async function chooseFiles(window: AppWindow, picker: string, request: FileRequest): Promise<readonly string[]> {
  const started = Date.now();
  let replaced = false;
  openPickers += 1;
  try {
    const answer = await ask(request, {
      askBrowser: (wanted) => window.chooseFiles(wanted),
      onPortalFailure: (error) => reportFallback(picker, error),
      usesPortal: devSetting('STROVIA_PORTAL_PICKER') !== 'off',
    });
    replaced = answer.replaced;
    const ms = Date.now() - started;
    if (!replaced && answer.paths.length === 0 && ms <= QUICK_CLOSE_MS) {
      const { via } = answer;
      trackUsage('file_picker_closed_quickly', { picker, attached: false, via, ms, ...desktopProps() });
      console.warn(`[files] the picker ${picker} closed after ${ms} ms with nothing picked`);
    }
    return answer.paths;
  } finally {
    openPickers -= 1;
    if (!replaced) refocus(window);
  }
}

function reportFallback(picker: string, { reason, errorName, message }: PortalError) {
  const props = { picker, reason, error: errorName, ...desktopProps() };
  trackUsageOnce(`file_picker_fallback ${reason}`, 'file_picker_fallback', props);
  if (reason !== 'no-bus' && reason !== 'no-portal') console.warn(`[files] ${picker}:`, message);
}

function desktopProps() {
  const word = (text = '') => text.replace(/[^a-z0-9:._-]/gi, '').slice(0, 40) || null;
  const { XDG_CURRENT_DESKTOP, XDG_SESSION_TYPE } = settingsEnvironment();
  return { desktop: word(XDG_CURRENT_DESKTOP), session: word(XDG_SESSION_TYPE) };
}

/** The dialog is a window of another program, so that ours may stay behind when it closes. */
function refocus(window: AppWindow) {
  if (window.focused) return;
  setTimeout(() => {
    const staysBehind = openPickers > 0 || window.closed || window.place.state === 'minimized';
    if (!staysBehind && !window.focused) window.bringToFront().catch(() => {});
  }, REFOCUS_MS);
}
