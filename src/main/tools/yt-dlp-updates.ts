/*
 * Keeps yt-dlp current between releases of the application. A check fetches a signed list, has
 * planYtDlpUpdate compare it with the state, installs a build if the plan asks for one, stores the
 * new state and then clears away other builds. Callers ask for the path at each run, so a change
 * takes effect from the next run on. A failed check is logged and leaves the state in memory as it
 * was.
 */
import { existsSync } from 'node:fs';
import { chmod, readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { buildSettings } from '../build-settings.ts';
import { readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { renameWithRetry } from '../core/rename-with-retry.ts';
import { inUserData } from '../core/user-data.ts';
import { devSetting } from '../dev-settings.ts';
import { DownloadError, downloadChecked } from './download-checked.ts';
import { ensureFolder } from './own-temp.ts';
import { runTool } from './run-tool.ts';
import { waitForTool } from './tool-downloads.ts';
import { downloadedYtDlpPath, exeName } from './tool-paths.ts';
import { manifestToolVersion } from './tools-manifest.ts';
import { readSignedList, type YtDlpFile } from './yt-dlp-list.ts';
import { EMPTY_YTDLP_STATE, planYtDlpUpdate, type YtDlpState, YtDlpStateSchema } from './yt-dlp-plan.ts';

const YTDLP_CHECK_EVERY_MS = 3_600_000;
const YTDLP_LIST_TIMEOUT_MS = 30_000;
const YTDLP_VERSION_RUN_MS = 60_000;

const folder = inUserData('ytdlp-updates');
const stateFile = join(folder, 'state.json');
const ytDlpCopyPath = (version: string) => join(folder, version, exeName('yt-dlp'));

/**
 * Replaced as a whole and after the file was written, so readers get a matching pair of current
 * and previous.
 */
let state = EMPTY_YTDLP_STATE;
let checking = false;
/** What didn't arrive as promised, or doesn't run here; the next start tries it again. */
const refusedVersions = new Set<string>();

/**
 * Looks at the disk each time, so a build that was deleted meanwhile stops being used without a
 * change of state.
 */
const isInstalled = (version: string | null): version is string =>
  version !== null && existsSync(ytDlpCopyPath(version));

/** The yt-dlp for every run. */
export const ytDlpPath = () => (isInstalled(state.current) ? ytDlpCopyPath(state.current) : downloadedYtDlpPath());

export interface YtDlpFallback {
  readonly command: string;
  readonly from: string;
  readonly to: string;
}

/** The build that ran before, for a link that the current one fails on; null when there is no other. */
export function ytDlpFallback(): YtDlpFallback | null {
  const { current, previous } = state;
  // Without an installed current build, the shipped one is what already ran, and trying it again
  // would gain nothing.
  if (!isInstalled(current)) return null;
  return isInstalled(previous)
    ? { command: ytDlpCopyPath(previous), from: current, to: previous }
    : { command: downloadedYtDlpPath(), from: current, to: 'came-with-strovia' };
}

/** Sites change faster than this application: from now on, newer builds of yt-dlp are looked for. */
export async function startYtDlpUpdates(): Promise<void> {
  const downloads = SHIPPED ? buildSettings.downloads : null;
  const address = devSetting('STROVIA_YTDLP_LIST_URL') ?? (downloads && `${downloads}/ytdlp/latest.json`);
  const publicKey = devSetting('STROVIA_YTDLP_LIST_KEY') ?? buildSettings.ytDlpListKey;
  // Returns before the stored state is read, so without an address or a key the shipped build runs
  // even if a newer one is on disk.
  if (!address || !publicKey) return;
  state = await loadState();
  const check = () => checkYtDlpList(address, publicKey);
  // Unref keeps the timer from holding the process open.
  setInterval(check, Number(devSetting('STROVIA_YTDLP_CHECK_MS') ?? YTDLP_CHECK_EVERY_MS)).unref();
  await check();
}

async function loadState(): Promise<YtDlpState> {
  const stored = YtDlpStateSchema.safeParse(await readJsonFile(stateFile).catch(() => undefined));
  return stored.success ? stored.data : EMPTY_YTDLP_STATE;
}

export async function checkYtDlpList(address: string, publicKey: string): Promise<void> {
  // No await stands between this test and the assignment, so two checks can't both pass. A call
  // that comes during a check is dropped, not queued.
  if (checking) return;
  checking = true;
  try {
    await waitForTool('yt-dlp');
    const answer = await fetch(address, {
      headers: { 'cache-control': 'no-cache' },
      signal: AbortSignal.timeout(YTDLP_LIST_TIMEOUT_MS),
    });
    if (!answer.ok) {
      // An unread body could keep its connection busy.
      await answer.body?.cancel();
      console.warn(`[yt-dlp] the list answered ${answer.status}`);
      return;
    }
    const release = readSignedList(await answer.text(), publicKey);
    if (!release) {
      console.warn("[yt-dlp] the list isn't one Strovia signed; ignoring it");
      return;
    }
    if (refusedVersions.has(release.version)) return;
    const platform = `${process.platform}-${process.arch}`;
    const plan = planYtDlpUpdate(state, release, { shipped: manifestToolVersion('yt-dlp'), isInstalled, platform });
    if (!plan) return;
    // Resolving '.' drops the file name but keeps the slash: ytdlp/latest.json gives ytdlp/, to
    // which the version and file are appended. Installing comes first, so that the state isn't
    // stored for a build that failed to arrive.
    if (plan.download) await installYtDlpCopy(new URL('.', address).href, release.version, plan.download);
    // If this write throws, the state in memory stays with the old builds, which haven't been
    // removed yet.
    await writeJsonFile(stateFile, plan.state);
    state = plan.state;
    await removeOtherBuilds();
    console.log(`[yt-dlp] from the next link: ${state.current ?? 'the one Strovia came with'}`);
  } catch (error) {
    console.warn('[yt-dlp] no new one this time:', error);
  } finally {
    checking = false;
  }
}

async function removeOtherBuilds() {
  // Null matches no entry, so an empty field keeps nothing.
  const kept: (string | null)[] = [state.current, state.previous, 'state.json'];
  for (const entry of await readdir(folder).catch(() => [])) {
    // A build that can't be deleted now is left for the next change of state.
    if (!kept.includes(entry)) await rm(join(folder, entry), { recursive: true, force: true }).catch(() => {});
  }
}

/** A build counts as installed only once it has arrived whole and has run. */
async function installYtDlpCopy(base: string, version: string, file: YtDlpFile) {
  // Lies beside the versions, so the final rename stays within one folder tree and needn't copy
  // between disks.
  const arriving = join(folder, '.arriving');
  const program = join(arriving, exeName('yt-dlp'));
  try {
    await downloadChecked(`${base}${version}/${file.file}`, program, file);
    await chmod(program, 0o755);
    await tryYtDlp(program);
    await ensureFolder(join(folder, version));
    // Comes last because the existence of this path is all that isInstalled tests; a download or
    // trial that breaks off must not leave a file there.
    await renameWithRetry(program, ytDlpCopyPath(version));
  } catch (error) {
    // A passing failure, such as a busy server, leaves the version open for the next check. Others
    // would just repeat a useless download every hour.
    if (error instanceof DownloadError && !error.passing) refusedVersions.add(version);
    // Thrown on so that checkYtDlpList skips storing the plan.
    throw error;
  } finally {
    await rm(arriving, { recursive: true, force: true });
  }
}

async function tryYtDlp(program: string) {
  const { code } = await runTool(program, ['--version'], { timeoutMs: YTDLP_VERSION_RUN_MS }).catch((error) => {
    // Turned into a DownloadError so that installYtDlpCopy can refuse the version, as it does
    // after a bad exit code.
    throw new DownloadError(`it didn't start (${error})`);
  });
  if (code !== 0) throw new DownloadError(`it didn't run (exit ${code})`);
}
