import { execFileSync } from 'node:child_process';
import { chmodSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { cleanHeardWords } from '../src/main/captions/words/clean-words.ts';
import { gapsToHearAgain } from '../src/main/captions/words/skipped-speech.ts';
import { speechMask } from '../src/main/captions/words/speech-mask.ts';
import type { HeardLine } from '../src/main/captions/words/whisper-answer.ts';
import { whisperAudioArgs } from '../src/shared/render/transcription-args.ts';
import { makeSpokenVideo, placeModels } from '../tests/hearing/spoken.ts';
import { cleanUp, freshUserData, startStrovia } from '../tests/strovia.ts';
import { print } from './print-figure.ts';

/** What captions cost besides the hearing itself: npm run bench:captions. Nothing else should run meanwhile. */

const RATE = 16_000;

function timed<Value>(work: () => Value): [Value, number] {
  const start = performance.now();
  const value = work();
  return [value, performance.now() - start];
}

/** Two words a second, with a pause after every eighth. */
function linesOf(seconds: number): HeardLine[] {
  return Array.from({ length: seconds / 5 }, (_, line) => {
    const times = Array.from({ length: 8 }, (_, word) => line * 5 + word / 2);
    const words = times.map((start) => ({ word: ' spoken', start, end: start + 0.5, alignedAt: start + 0.5 }));
    return { text: ' spoken'.repeat(8), start: line * 5, end: line * 5 + 4, words };
  });
}

function clean(seconds: number) {
  const samples = Int16Array.from(
    { length: seconds * RATE },
    (_, n) => ((n / RATE) % 5 < 4 ? 9000 : 5) * (n % 2 ? 1 : -1),
  );
  const lines = linesOf(seconds);
  const spans = lines.map(({ start = 0, end = 0 }) => ({ start, end }));
  const [mask, ofMask] = timed(() => speechMask(samples, RATE));
  const [words, ofWords] = timed(() => cleanHeardWords(lines, 'small.en', { mask, spans }));
  const [, ofGaps] = timed(() => gapsToHearAgain(lines, words, spans));
  return { all: ofMask + ofWords + ofGaps, longest: Math.max(ofMask, ofWords, ofGaps) };
}

clean(60);
print('the words of an hour cleaned', clean(3600).all / 1000, 's', 'up to 0.5');
print('the longest stop for ten minutes', clean(600).longest, 'ms', 'up to 50');

/** Answers at once, and notes when each request began. */
const SERVER = `#!/usr/bin/env node
const { appendFileSync } = require('node:fs');
const { dirname, join } = require('node:path');
const after = (name) => process.argv[process.argv.indexOf(name) + 1];
const server = require('node:http').createServer((request, answer) => {
  if (request.url !== after('--request-path') + '/inference') return answer.end();
  appendFileSync(join(dirname(after('-m')), 'requests'), Date.now() + '\\n');
  request.resume().on('end', () => answer.end('{"segments":[]}'));
});
server.listen(Number(after('--port')), after('--host'));
`;

const userData = await freshUserData();
const models = await placeModels(userData);
const whisper = join(userData, 'whisper-server');
writeFileSync(whisper, SERVER);
chmodSync(whisper, 0o755);
const spoken = await makeSpokenVideo(join(userData, 'spoken.mp4'), 'welcome back to the stream everyone');

function repeated(name: string, seconds: number): string {
  const path = join(userData, name);
  const repeat = ['-stream_loop', '-1', '-i', spoken, '-t', String(seconds), '-c', 'copy', path];
  execFileSync('ffmpeg', ['-hide_banner', '-nostdin', '-loglevel', 'error', ...repeat]);
  return path;
}

const { page, stop } = await startStrovia({ userData, env: { STROVIA_SIGN_IN: 'ana', STROVIA_WHISPER: whisper } });

/** The most memory that the main process has held, in MB. */
function peakMemory(): number {
  const pid = readdirSync('/proc').find((name) => {
    if (!/^\d+$/.test(name)) return false;
    try {
      const line = readFileSync(`/proc/${name}/cmdline`, 'utf8');
      return line.endsWith('dist/main/main.js\0') && readFileSync(`/proc/${name}/environ`, 'utf8').includes(userData);
    } catch {
      return false;
    }
  });
  return Number(/VmHWM:\s*(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1]) / 1024;
}

const press = (path: string) =>
  page.evaluate(async (path) => {
    const project = await strovia.newProject([path]);
    if (!project || project === 'unreadable') throw new Error('No project');
    const pressed = Date.now();
    await strovia.autoCaptions(project);
    return { project, pressed };
  }, path);

const tenMinutes = repeated('ten-minutes.mp4', 600);
await press(spoken);
const { project, pressed } = await press(tenMinutes);
const soundArgs = whisperAudioArgs(project, join(userData, 'sound.wav')) ?? [];
const [, ofFfmpeg] = timed(() => execFileSync('ffmpeg', soundArgs));
const requests = readFileSync(join(models, 'requests'), 'utf8').split('\n').map(Number);
const first = requests.find((time) => time >= pressed) ?? Number.NaN;
print('from the press to the first byte, less FFmpeg', (first - pressed - ofFfmpeg) / 1000, 's', 'up to 0.3');

const before = peakMemory();
await press(repeated('hour.mp4', 3600));
print('memory for an hour of sound, which has 115 MB', peakMemory() - before, 'MB', 'held once');
await stop();
await cleanUp();
