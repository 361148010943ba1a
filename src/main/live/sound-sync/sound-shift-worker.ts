import { parentPort } from 'node:worker_threads';
import { soundShift } from './sound-shift.ts';

/** A comparison takes a good part of a second: too long for the thread that serves the page. */
parentPort?.on('message', ([first, second]: [Float32Array, Float32Array]) =>
  parentPort?.postMessage(soundShift(first, second)),
);
