import type { applicationRequests } from '../../bridge/channels/application.ts';
import { runProgram } from '../../platform/desktop/run-program.ts';
import type { Shell } from '../../platform/shell.ts';
import { singleLinkIn } from '../../shared/links/pasted-links.ts';
import { buildSettings } from '../build-settings.ts';
import { withHearing } from '../captions/models/graphics-card.ts';
import type { Handlers } from '../core/handlers.ts';
import { getSystemInfo } from '../core/machine-info.ts';
import { changeSettings, currentSettings } from '../core/settings.ts';
import { systemLanguage } from '../core/translate.ts';
import { devSetting } from '../dev-settings.ts';
import { chooseFolder } from '../media/choose-folder.ts';
import { highlightCaptionChange } from '../reports/highlight-captions.ts';
import { readInstallId } from '../reports/install-id.ts';
import { reportingEnabled } from '../reports/reporting-enabled.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { isFullScreen } from './window/main-window.ts';
import { writtenFileHandlers } from './written-file-handlers.ts';

/** What the application answers by itself. */
export const applicationHandlers = (
  shell: Shell,
  fileInQueue: (path: string) => Promise<boolean>,
): Handlers<keyof typeof applicationRequests> => ({
  appInfo: () => ({
    version: buildSettings.version,
    platform: process.platform,
    telemetry: reportingEnabled(),
    installId: readInstallId(),
    recordingsHost: devSetting('STROVIA_RECORDINGS_URL') ?? buildSettings.analyticsHost,
    recordingsKey: buildSettings.analyticsKey,
    signInRequired: true,
    systemLanguage: systemLanguage(),
    helpLink: buildSettings.helpLink,
    avatarService: buildSettings.avatarService,
  }),
  systemInfo: async () => withHearing(await getSystemInfo()),
  naturalScrolling,

  getSettings: currentSettings,
  updateSettings: async (patch) => {
    const before = currentSettings();
    const settings = await changeSettings(patch);
    const captions = highlightCaptionChange(before, settings);
    if (captions) trackUsage('highlight_captions_set', captions);
    return settings;
  },

  windowFullScreen: isFullScreen,
  setFrameColour: async (text, window) => {
    const colour = text.trim().toLowerCase();
    if (/^#[0-9a-f]{6}$/.test(colour)) await window.setBackground(colour);
  },
  // The browser draws the title bar above the page, so there is nothing of ours to make room for.
  setTitleBarHeight: () => {},

  chooseFolder: (request, window) => chooseFolder(shell, window, request),
  ...writtenFileHandlers(fileInQueue),

  clearClipboard: () => shell.writeClipboard(''),
  clipboardText: () => shell.readClipboard(),
  clipboardLink: async () => singleLinkIn(await shell.readClipboard()),
  copyText: (text) => shell.writeClipboard(text),
  insertText: (text, window) => window.insertText(text),
  deleteSelection: (window) => window.deleteSelection(),
});

/** Only macOS can scroll the other way round, and does unless it is told not to. */
async function naturalScrolling(): Promise<boolean> {
  const override = devSetting('STROVIA_NATURAL_SCROLLING');
  if (override) return override === 'on';
  if (process.platform !== 'darwin') return false;
  const answer = await runProgram(['/usr/bin/defaults', 'read', '-g', 'com.apple.swipescrolldirection']).catch(
    () => '',
  );
  return !['0', 'false', 'no'].includes(answer.trim().toLowerCase());
}
