import type { UpdateStatus } from '../../shared/system/update-status.ts';
import { failureReason } from '../../shared/words/failure.ts';
import { buildSettings } from '../build-settings.ts';
import { pushEvent } from '../core/push-event.ts';
import { trackUsageOnce } from '../reports/track-usage.ts';
import { errorFields } from '../reports/usage-props.ts';
import type { Release } from './update-feed.ts';
import type { UpdatePackage } from './update-package.ts';
import { isNewer, requiresUpdate } from './versions.ts';

const CHECK_EVERY = 3_600_000;
/** Nobody is kept out of Strovia by a download that stands still. */
const STALL = 30_000;

/** What a restart must not cut short, and how it begins. */
export interface RestartGuards {
  readonly isRendering: () => boolean;
  readonly capturesSaved: () => Promise<unknown>;
  /** As the user would: whoever has unsaved changes is asked. */
  readonly quit: () => void;
}

/** The one updater of a run: what it offers, fetches and has ready to install. */
export interface Updater {
  /** Checks now and every hour. Only what the first check finds can be required. */
  start(): Promise<void>;
  /** Answers false when there is nothing to restart into, or a render runs that isn't `forced` aside. */
  restart(forced?: boolean): Promise<boolean>;
  /** The user has chosen to stay: no restart is under way any more. */
  keepCurrentVersion(): void;
  /** At the very end of the run. */
  installAtQuit(): void;
}

let status: UpdateStatus = { state: 'none' };
export const getUpdateStatus = () => status;

export function setUpdateStatus(next: UpdateStatus) {
  status = next;
  pushEvent('updatesChanged', next);
}

export function createUpdater(updates: UpdatePackage, guards: RestartGuards): Updater {
  let isRestarting = false;
  let restartsAfterQuit = false;
  /** The version that has arrived whole. It is installed even while a newer one is on its way. */
  let arrived: string | null = null;
  let stall: NodeJS.Timeout | undefined;

  const watchForStall = () => {
    clearTimeout(stall);
    stall = setTimeout(() => {
      if (status.state !== 'downloading' || !status.required) return;
      console.warn('[updates] the required download stopped moving: Strovia opens meanwhile');
      setUpdateStatus({ ...status, required: false });
    }, STALL).unref();
  };

  /** Whether the user waits for the download in front of a closed door. */
  const isStillRequired = () => status.state === 'downloading' && status.required;

  const check = async (isFirst: boolean) => {
    if (status.state === 'downloading' || isRestarting) return;
    let release: Release;
    try {
      release = await updates.look();
    } catch (error) {
      console.warn('[updates] check failed:', error);
      return;
    }
    const { version } = release;
    if (!isNewer(version, buildSettings.version)) return;
    if (status.state === 'ready' && status.version === version) return;
    await fetch(release, isFirst && requiresUpdate(buildSettings.version, release));
  };

  const fetch = async (release: Release, isRequired: boolean) => {
    const { version } = release;
    setUpdateStatus({ state: 'downloading', version, required: isRequired, percent: 0 });
    watchForStall();
    try {
      await updates.fetch(release, (share) => {
        watchForStall();
        const percent = Math.min(100, Math.floor(share * 100));
        if (status.state === 'downloading' && status.percent !== percent) setUpdateStatus({ ...status, percent });
      });
    } catch (error) {
      fail(version, error);
      return;
    } finally {
      clearTimeout(stall);
    }
    arrived = version;
    console.info(`[updates] ${version} ready: installs when Strovia closes`);
    const required = isStillRequired();
    setUpdateStatus({ state: 'ready', version, required });
    if (required) await restart(true);
  };

  const fail = (version: string, error: unknown) => {
    console.warn('[updates]', error);
    const reason = failureReason(error);
    const { errorCode: code = null } = errorFields(error);
    trackUsageOnce(`update_failed ${version} ${reason}`, 'update_failed', {
      version,
      required: isStillRequired(),
      reason,
      code,
    });
    setUpdateStatus(arrived ? { state: 'ready', version: arrived, required: false } : { state: 'none' });
  };

  const restart = async (forced = false) => {
    if (status.state !== 'ready' || isRestarting || (!forced && guards.isRendering())) return false;
    const { version } = status;
    isRestarting = true;
    try {
      await guards.capturesSaved();
    } catch (error) {
      console.warn('[updates] no restart while captures are not saved:', error);
      isRestarting = false;
      return false;
    }
    console.info(`[updates] restarting into ${version}`);
    restartsAfterQuit = true;
    guards.quit();
    return true;
  };

  return {
    start: async () => {
      setInterval(() => check(false), CHECK_EVERY).unref();
      await check(true);
    },
    restart,
    keepCurrentVersion: () => {
      isRestarting = false;
      restartsAfterQuit = false;
      if (status.state === 'ready' && status.required) setUpdateStatus({ ...status, required: false });
    },
    installAtQuit: () => {
      if (!arrived) return;
      updates.install();
      if (restartsAfterQuit) updates.restart();
    },
  };
}
