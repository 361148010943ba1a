import { setTimeout as sleep } from 'node:timers/promises';

/** A network drive that is gone may never answer; one that was asleep takes a while. */
export const DRIVE_LIMIT_MS = 20_000;

/** What a drive answers, or something else where that takes too long. */
export const inTime = <Answer, Other>(answer: Promise<Answer>, otherwise: Other, limit = DRIVE_LIMIT_MS) =>
  Promise.race([answer, sleep(limit, otherwise, { ref: false })]);
