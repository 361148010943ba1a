import { existsSync } from 'node:fs';
import { rename, rm } from 'node:fs/promises';
import { openInBrowser } from '../../platform/desktop/open-in-browser.ts';
import { runProgram } from '../../platform/desktop/run-program.ts';
import type { Shell } from '../../platform/shell.ts';
import { actionMessages } from '../../shared/words/action-messages.ts';
import { failureReason } from '../../shared/words/failure.ts';
import { buildSettings } from '../build-settings.ts';
import { startAfterThisRun } from '../core/start-after-this-run.ts';
import { translate } from '../core/translate.ts';
import { outsideBrowserFolder } from '../core/user-data.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { compareVersions } from '../updates/versions.ts';
import { ejectDiskImage } from './disk-image.ts';
import { type BundleProblem, macBundlePath, macBundleProblem, writeErrorCode } from './mac-bundle.ts';
import { moveToApplicationsMessages } from './move-to-applications-messages.ts';

const APPLICATIONS = '/Applications';
const INSTALLED = `${APPLICATIONS}/Strovia.app`;
const ARRIVING = `${APPLICATIONS}/.Strovia.app.arriving`;
/** In the application's user defaults: the user doesn't want to be asked any more. */
const DECLINED = ['app.strovia.Strovia', 'StroviaDontMoveToApplications'] as const;

interface MoveFacts {
  readonly problem: BundleProblem | null;
  readonly isWritable: boolean;
  readonly hasDeclined: boolean;
  readonly running: string;
  /** The installed copy's version: null when there is none, empty when nobody can tell. */
  readonly installed: string | null;
}

/** Only a copy that runs where it can't stay is worth a question, and only a newer one may replace another. */
export function offersMove({ problem, isWritable, hasDeclined, running, installed }: MoveFacts): boolean {
  if (problem !== 'read-only' && problem !== 'translocated') return false;
  const isWanted = installed === null || (compareVersions(installed, running) ?? 0) < 0;
  return isWritable && !hasDeclined && isWanted;
}

/** Offers to move a Mac copy that was opened from its disk image. Once moved, this copy ends and the other opens. */
export async function offerMoveToApplications(shell: Shell) {
  const bundle = macBundlePath(process.execPath);
  if (!SHIPPED || process.platform !== 'darwin' || !bundle || bundle.startsWith(`${APPLICATIONS}/`)) return;
  const problem = macBundleProblem(process.execPath);
  if (!offersMove({ problem, ...(await installedFacts()) })) return;

  const { button, checked } = await shell.showMessage({
    message: translate(moveToApplicationsMessages.title),
    detail: translate(moveToApplicationsMessages.detail),
    buttons: [translate(moveToApplicationsMessages.move), translate(actionMessages.notNow)],
    cancelButton: 1,
    checkbox: translate(moveToApplicationsMessages.dontAskAgain),
  });
  const moved = button === 0;
  trackUsage('move_to_applications', { from: problem, moved, dontAskAgain: !moved && checked });
  if (!moved) {
    if (checked) await runProgram(['/usr/bin/defaults', 'write', ...DECLINED, '-bool', 'true']);
    return;
  }
  try {
    await move(bundle);
  } catch (error) {
    console.warn("[move] couldn't move to Applications:", error);
    trackUsage('move_to_applications_failed', { reason: failureReason(error) });
    return sayThatItFailed(shell);
  }
  await ejectDiskImage(bundle);
  startAfterThisRun(['/usr/bin/open', INSTALLED]);
  await shell.stop();
}

async function installedFacts(): Promise<Omit<MoveFacts, 'problem'>> {
  const defaults = (...args: string[]) => runProgram(['/usr/bin/defaults', 'read', ...args]).catch(() => '');
  const isInstalled = existsSync(INSTALLED);
  return {
    isWritable: [APPLICATIONS, ...(isInstalled ? [INSTALLED] : [])].every((path) => writeErrorCode(path) === null),
    hasDeclined: (await defaults(...DECLINED)).trim() === '1',
    running: buildSettings.version,
    installed: isInstalled ? (await defaults(`${INSTALLED}/Contents/Info`, 'CFBundleShortVersionString')).trim() : null,
  };
}

/** The copy that was there stays until the new one is complete. */
async function move(bundle: string) {
  try {
    await rm(ARRIVING, { recursive: true, force: true });
    await runProgram(['/usr/bin/ditto', bundle, ARRIVING], 120_000);
    // The user has opened it already: as a download it would again run from a place of the system's own.
    await runProgram(['/usr/bin/xattr', '-dr', 'com.apple.quarantine', ARRIVING]);
    await rm(INSTALLED, { recursive: true, force: true });
    await rename(ARRIVING, INSTALLED);
  } finally {
    await rm(ARRIVING, { recursive: true, force: true });
  }
}

async function sayThatItFailed(shell: Shell) {
  const { helpLink } = buildSettings;
  const { button } = await shell.showMessage({
    message: translate(moveToApplicationsMessages.failed),
    detail: translate(moveToApplicationsMessages.failedDetail),
    buttons: [translate(actionMessages.close), ...(helpLink ? [translate(actionMessages.getHelp)] : [])],
  });
  if (button === 1 && helpLink) openInBrowser(helpLink, outsideBrowserFolder);
}
