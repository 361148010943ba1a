import { setTimeout as sleep } from 'node:timers/promises';
import { pendingJsonWrites } from '../core/json-file.ts';
import type { Slots } from './steps.ts';

/** A step that fails is logged, and the others go on. */
const logFailure = (name: string) => (error: unknown) => console.error(`[steps] ${name} failed`, error);

/** Starts the steps one after the other without waiting; answers what they left running. */
export function startSteps<Given extends readonly unknown[]>(
  slots: Slots<NoInfer<Given>>,
  ...given: Given
): Promise<unknown>[] {
  return Object.entries(slots).map(async ([name, step]) => {
    try {
      await step?.(...given);
    } catch (error) {
      logFailure(name)(error);
    }
  });
}

/** Runs each step when the one before has finished. */
export async function runInTurn<Given extends readonly unknown[]>(slots: Slots<NoInfer<Given>>, ...given: Given) {
  for (const [name, step] of Object.entries(slots)) await startSteps({ [name]: step }, ...given)[0];
}

/** Every step settles by itself, and what they changed reaches the disk, unless that takes too long. */
export async function settleSteps(slots: Slots, limit: number) {
  const settled = Promise.all(startSteps(slots)).then(pendingJsonWrites);
  await Promise.race([settled, sleep(limit)]);
}
