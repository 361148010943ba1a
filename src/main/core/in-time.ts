import { setTimeout as sleep } from 'node:timers/promises';

/** A network drive that is gone may never answer; one that was asleep takes a while. */
const DRIVE_LIMIT_MS = 20_000;

/** The answer of a drive, or of whatever else may never give one; another value where it takes too long. */
export const inTime = <Answer, Other>(answer: Promise<Answer>, otherwise: Other, limit = DRIVE_LIMIT_MS) =>
  Promise.race([answer, sleep(limit, otherwise, { ref: false })]);

/** What a drive answers. One that doesn't counts as one that takes no files. */
export function answered<Answer>(answer: Promise<Answer>, signal?: AbortSignal): Promise<Answer> {
  const late = sleep(DRIVE_LIMIT_MS, undefined, { ref: false, ...(signal && { signal }) }).then(() => {
    throw Object.assign(new Error("The drive doesn't answer"), { code: 'EACCES' });
  });
  return Promise.race([answer, late]);
}
