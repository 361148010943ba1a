import { killFfmpegs, whenFfmpegDelivers } from './frames/run-ffmpeg.ts';
import type { Answer, ProcessMessage, RequestMessage } from './messages.ts';
import { handleFacecamRequest } from './requests.ts';

/** Looks for facecams beside the main process, which starts it and is its only caller. */

/** The least time between two signs of life, in ms. */
const HEARTBEAT_GAP = 1000;

process.title = 'Strovia facecams';

// OpenCV lets Node.js print the line of its own that throws on: ten megabytes.
process.on('uncaughtException', (error) => {
  console.error('[facecam] a failure that nobody handled', error);
  killFfmpegs();
  process.exit(1);
});

/** Once the main process has gone, "disconnect" ends this one: until then nobody misses an answer. */
const send = (message: ProcessMessage) => process.send?.(message, undefined, undefined, () => {});

let current = 0;
let lastBeat = Number.NEGATIVE_INFINITY;
whenFfmpegDelivers(() => {
  const now = performance.now();
  if (now - lastBeat < HEARTBEAT_GAP) return;
  lastBeat = now;
  send({ id: current, moving: true });
});

/** Requests are worked on one at a time, in the order in which they came. */
let last: Promise<void> = Promise.resolve();
process.on('message', (message: RequestMessage) => {
  last = last.then(async () => {
    current = message.id;
    send({ id: message.id, body: await answerTo(message) });
  });
});

async function answerTo({ body }: RequestMessage): Promise<Answer> {
  try {
    return { ok: true, ...(await handleFacecamRequest(body)) };
  } catch (error) {
    return { ok: false, error: error instanceof Error ? error.message : String(error) };
  }
}

function end() {
  killFfmpegs();
  process.exit(0);
}
process.on('SIGTERM', end);
// The main process has gone, whatever became of it.
process.on('disconnect', end);
