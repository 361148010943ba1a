import { type ChildProcess, fork } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileExists } from '../core/file-exists.ts';
import { facecamResourceFolder } from '../core/resources.ts';
import { devSetting, settingsEnvironment } from '../dev-settings.ts';
import { type StallTimer, stallTimer } from '../tools/stall-timer.ts';
import { waitForTool } from '../tools/tool-downloads.ts';
import { lowerPriority } from '../tools/tool-guards.ts';
// biome-ignore lint/style/noRestrictedImports: That process lets FFmpeg read nothing but media too.
import { ffmpegPath } from '../tools/tool-paths.ts';
import { analysisQueue } from './analysis-queue.ts';
import type {
  Answer,
  DetectorModels,
  FacecamRequests,
  ProcessMessage,
  RequestMessage,
  RequestType,
} from './process/messages.ts';

/** How long requests may wait while the process neither answers nor shows that it works, in ms. */
const STALL_LIMIT = 180_000;
const KILL_WAIT = 3000;

interface AnalysisProcess {
  readonly child: ChildProcess;
  /** By the id of their request. */
  readonly waiting: Map<number, (answer: Answer) => void>;
  watchdog?: StallTimer;
  /** Whether it can tell faces apart; asked once. */
  knowsFaces?: Promise<boolean>;
}

/** Also those that were told to stop, and hang. */
const alive = new Set<ChildProcess>();
let running: AnalysisProcess | undefined;
let starting: Promise<void> | undefined;
/** Never starts again, so that a late answer finds no other request. */
let lastId = 0;

/** Starts the process on the first need; everybody who asks meanwhile waits for the same start. */
export function startFacecamProcess(): Promise<void> {
  if (starting) return starting;
  const start = startProcess().catch((error) => {
    console.error("[facecam] couldn't start:", error);
    if (starting === start) starting = undefined;
    throw error;
  });
  starting = start;
  return start;
}

export const facecamProcessReady = (): Promise<boolean> =>
  startFacecamProcess().then(
    () => true,
    () => false,
  );

async function startProcess() {
  await waitForTool('ffmpeg');
  const [detector, rescorer] = await Promise.all([readDetector(), readFile(resource('rescore_model.json'), 'utf8')]);
  // The build puts it beside the main process.
  const child = fork(join(import.meta.dirname, 'facecams.js'), [], {
    serialization: 'advanced',
    env: settingsEnvironment(),
    execArgv: [],
  });
  // Recorded streams keep it at work: what the user watches and renders goes first.
  if (child.pid) lowerPriority(child.pid);
  alive.add(child);
  child.once('exit', () => alive.delete(child));
  const started: AnalysisProcess = { child, waiting: new Map() };
  running = started;
  child.on('message', (message: ProcessMessage) => takeMessage(started, message));
  child.once('exit', () => stopProcess(started, 'facecam process exited', false));
  child.once('error', (error) => stopProcess(started, error.message));
  const answer = await askFacecamProcess('init', { detector, rescorer: JSON.parse(rescorer), ffmpeg: ffmpegPath() });
  if (answer.ok) return;
  stopProcess(started, answer.error);
  throw new Error(answer.error);
}

const resource = (file: string) => join(facecamResourceFolder, file);

/** A build that brings the YuNet model uses that one. */
async function readDetector(): Promise<DetectorModels> {
  const yunet = resource('yunet_2023mar.onnx');
  if (await fileExists(yunet)) return { kind: 'yunet', faces: await readFile(yunet) };
  const [faces, points] = await Promise.all(
    ['fr_detect.onnx', 'fr_landmark.onnx'].map((file) => readFile(resource(file))),
  );
  return { kind: 'shipped', faces: faces as Buffer, points: points as Buffer };
}

/** Asks the running process; never fails, and starts nothing. */
export function askFacecamProcess<Type extends RequestType>(
  type: Type,
  asks: FacecamRequests[Type]['asks'],
): Promise<Answer<Type>> {
  const asked = running;
  if (!asked) return Promise.resolve({ ok: false, error: 'facecam process not running' });
  const id = ++lastId;
  return new Promise((resolve) => {
    asked.waiting.set(id, resolve as (answer: Answer) => void);
    if (asked.waiting.size === 1) watch(asked);
    const message = { id, body: { type, ...asks } } as RequestMessage;
    asked.child.send(message, (error) => {
      if (error) stopProcess(asked, error.message);
    });
  });
}

function takeMessage(from: AnalysisProcess, message: ProcessMessage) {
  if ('moving' in message) {
    from.watchdog?.moved();
    return;
  }
  from.waiting.get(message.id)?.(message.body);
  from.waiting.delete(message.id);
  watch(from);
}

function watch(watched: AnalysisProcess) {
  watched.watchdog?.stop();
  if (watched.waiting.size === 0) return;
  const limit = Number(devSetting('STROVIA_FACECAM_STALL_MS') ?? STALL_LIMIT);
  watched.watchdog = stallTimer(limit, () => {
    console.warn(`[facecam] the facecam process hasn't moved for ${limit} ms; stopping it`);
    stopProcess(watched, "facecam process stopped: it wasn't moving");
  });
}

/** Tells everybody who waits; the next need starts a new process. */
function stopProcess(stopped: AnalysisProcess, reason: string, kill = true) {
  stopped.watchdog?.stop();
  const waiting = [...stopped.waiting.values()];
  stopped.waiting.clear();
  if (running === stopped) {
    running = undefined;
    starting = undefined;
    analysisQueue.drop(new Error(reason));
  }
  for (const answer of waiting) answer({ ok: false, error: reason });
  if (!kill) return;
  stopped.child.kill();
  // One that hangs doesn't listen.
  setTimeout(() => stopped.child.kill('SIGKILL'), KILL_WAIT).unref();
}

/** When the application quits: nobody is there later to see whether a process has listened. */
export function stopFacecam() {
  if (running) stopProcess(running, 'facecam process stopped', false);
  for (const child of alive) child.kill('SIGKILL');
}

/** Lets the running process learn to tell faces apart, once; a new process has to learn it again. */
export async function teachFaces(teach: () => Promise<boolean>): Promise<boolean> {
  const pupil = running;
  if (!pupil) return false;
  pupil.knowsFaces ??= teach();
  const learnt = await pupil.knowsFaces;
  if (!learnt) delete pupil.knowsFaces;
  return learnt;
}
