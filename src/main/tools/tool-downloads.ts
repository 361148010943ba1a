/*
 * Brings the archives that the manifest names into the tools folder and tells the windows how far
 * it is. ensureTools works in rounds: each takes what is missing, one archive after the other, and
 * a failure ends the round, rests and leads to a new one. What is missing is read from marker
 * files on disk, not from memory, so finished archives are not fetched twice, even after a
 * restart. Callers who need a tool park in `waiting` until all archives of that name are ready.
 */
import { createReadStream, existsSync } from 'node:fs';
import { mkdir, readdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { setTimeout as sleep } from 'node:timers/promises';
import { createBrotliDecompress } from 'node:zlib';
import { extract } from 'tar';
import type { toolRequests } from '../../bridge/channels/tools.ts';
import type { ToolName, ToolsStatus } from '../../shared/system/tools-status.ts';
import { failureReason } from '../../shared/words/failure.ts';
import type { Handlers } from '../core/handlers.ts';
import { pushEvent } from '../core/push-event.ts';
import { renameWithRetry } from '../core/rename-with-retry.ts';
import { devSetting } from '../dev-settings.ts';
import { trackUsageOnce } from '../reports/track-usage.ts';
import { type DownloadOptions, downloadChecked, isPassingFailure } from './download-checked.ts';
import {
  archivesOf,
  completeMarker,
  downloadsAddress,
  folderOf,
  type ToolArchive,
  toolArchives,
  toolFolderName,
  toolReady,
  toolsFolder,
} from './tools-manifest.ts';

const TOOLS_RETRY_MS = 30_000;
/** Nobody knows what would help: there is no hurry. */
const TOOLS_RETRY_UNKNOWN_MS = 300_000;
const TOOLS_STATUS_THROTTLE_MS = 250;

let status: ToolsStatus = { state: 'ready' };
/**
 * Lets the first status through at once, however early in the life of the process it comes.
 */
let pushedAt = Number.NEGATIVE_INFINITY;
let running = false;
/**
 * Holds the callbacks that end each wait. A set is dropped when its tool arrives; a caller who
 * gives up takes out only its own.
 */
const waiting = new Map<ToolName, Set<() => void>>();

export const currentToolsStatus = () => status;
export const toolHandlers: Handlers<keyof typeof toolRequests> = { toolsStatus: currentToolsStatus };

/** Progress comes often and is told now and then; everything else is told at once. */
function publish(next: ToolsStatus, forced = true) {
  // Kept even when the push is skipped, so whoever asks for the status gets the newest. With a
  // push at 1000 ms, progress at 1100 is only stored, and progress at 1260 is sent.
  status = next;
  if (!forced && performance.now() - pushedAt < TOOLS_STATUS_THROTTLE_MS) return;
  pushedAt = performance.now();
  pushEvent('toolsChanged', status);
}

/** Fetches whatever is missing, for as long as that takes. */
export async function ensureTools(): Promise<void> {
  // A second caller returns at once and does not wait for the running fetch; waitForTool is for
  // that. Nothing is awaited between this check and the next line, so two loops can't start.
  if (running) return;
  running = true;
  let round = missingTools();
  while (round.length > 0) {
    try {
      await downloadRound(round);
    } catch (error) {
      await restAfter(error);
    }
    round = missingTools();
  }
  running = false;
  if (status.state !== 'ready') publish({ state: 'ready' });
}

const missingTools = () => toolArchives().filter((tool) => !toolReady(tool));

async function downloadRound(round: readonly ToolArchive[]) {
  // Covers this round only. With archives of 30 and 70 bytes, 35 bytes into the second make 65 of
  // 100; if that one fails, the next round starts at 0 of 70.
  const total = round.reduce((sum, { bytes }) => sum + bytes, 0);
  let finished = 0;
  for (const [place, tool] of round.entries()) {
    // Begins with the archive at hand, so the first name is always the one being downloaded;
    // restAfter relies on that to name what failed.
    const missing = [...new Set(round.slice(place).map(({ name }) => name))];
    const downloading = (done: number, pausing = false): ToolsStatus => ({
      state: 'downloading',
      done: finished + done,
      total,
      waiting: pausing,
      missing,
    });
    publish(downloading(0));
    let received = 0;
    await downloadTool(tool, {
      onProgress: (bytes) => {
        // A server that can't go on in the middle starts again.
        received = Math.max(received, bytes);
        publish(downloading(received), false);
      },
      onPause: (pausing) => publish(downloading(received, pausing)),
    });
    finished += tool.bytes;
    // Whoever waits for a tool with several archives goes on only when the last of them is ready.
    if (archivesOf(tool.name).every(toolReady)) releaseWaiting(tool.name);
  }
}

async function restAfter(error: unknown) {
  console.warn('[tools] download failed; trying again soon:', error);
  const reason = isPassingFailure(error) ? 'connection' : failureReason(error);
  if (status.state === 'downloading') {
    const { problem: _, ...rest } = status;
    const [failed] = rest.missing;
    if (failed) trackUsageOnce(`tool_download_failed ${failed}`, 'tool_download_failed', { tool: failed, reason });
    publish(reason === 'connection' ? { ...rest, waiting: true } : { ...rest, waiting: false, problem: reason });
  }
  // The setting outranks both delays. The timer is unreferenced, so a rest of minutes does not
  // keep the process from ending.
  const override = devSetting('STROVIA_TOOLS_RETRY_MS');
  await sleep(Number(override ?? (reason === 'unknown' ? TOOLS_RETRY_UNKNOWN_MS : TOOLS_RETRY_MS)), undefined, {
    ref: false,
  });
}

/** At each step, what an earlier try left behind goes first. */
async function downloadTool(tool: ToolArchive, options: DownloadOptions) {
  const archive = join(toolsFolder, '.partial', tool.file);
  await downloadChecked(`${downloadsAddress()}/tools/${tool.file}`, archive, tool, options);
  const folder = folderOf(tool);
  const unpacking = `${folder}.unpacking`;
  await rm(unpacking, { recursive: true, force: true });
  await mkdir(unpacking, { recursive: true });
  await pipeline(createReadStream(archive), createBrotliDecompress(), extract({ cwd: unpacking, strict: true }));
  // A folder can't be renamed onto one that has content. If the process ends between here and the
  // marker, the tool counts as missing and is fetched again.
  await rm(folder, { recursive: true, force: true });
  await renameWithRetry(unpacking, folder);
  await writeFile(completeMarker(tool), `${tool.sha256}\n`);
  await rm(archive, { force: true });
  await removeOlderVersions(tool.name);
}

async function removeOlderVersions(name: ToolName) {
  // Holds the folders of all archives in the manifest, so a second archive of the same tool is
  // spared. The .partial folder is passed over because it doesn't start with a tool's name.
  const current = new Set(toolArchives().map(toolFolderName));
  for (const entry of await readdir(toolsFolder)) {
    if (!entry.startsWith(`${name}-`) || current.has(entry)) continue;
    await rm(join(toolsFolder, entry), { recursive: true, force: true });
  }
}

function releaseWaiting(name: ToolName) {
  for (const ready of waiting.get(name) ?? []) ready();
  waiting.delete(name);
}

/** Waits until a tool has arrived, over all failures: whoever can't wait for ever passes a signal. */
export async function waitForTool(name: ToolName, signal?: AbortSignal): Promise<void> {
  signal?.throwIfAborted();
  // Also true for a name without archives, which would otherwise wait for ever. From this check
  // until the callback is added nothing is awaited, so the release can't slip in between.
  if (archivesOf(name).every(toolReady)) return;
  const callers = waiting.get(name) ?? new Set();
  waiting.set(name, callers);
  await new Promise<void>((resolve, reject) => {
    const giveUp = () => {
      callers.delete(ready);
      reject(signal?.reason);
    };
    const ready = () => {
      // Keeps a signal that outlives many waits from collecting their listeners.
      signal?.removeEventListener('abort', giveUp);
      resolve();
    };
    callers.add(ready);
    signal?.addEventListener('abort', giveUp, { once: true });
  });
}

/** Waits for a tool, and fetches it again when a file of it has gone, as antivirus programs make them go. */
export async function ensureToolFile(name: ToolName, relativePath: string, signal?: AbortSignal): Promise<void> {
  await waitForTool(name, signal);
  const [tool] = archivesOf(name);
  if (!tool || existsSync(join(folderOf(tool), relativePath))) return;
  console.warn(`[tools] ${relativePath} has gone since it was downloaded; downloading ${name} again`);
  // Without its marker the tool counts as missing. This has to come before the wait, which would
  // otherwise end at once.
  await rm(completeMarker(tool), { force: true });
  const ready = waitForTool(name, signal);
  // Not awaited, because it goes on until every tool is there, while this caller needs one. If a
  // fetch is already running, its loop finds the missing marker when it next looks.
  ensureTools();
  await ready;
}
