import type { AppWindow } from '../../platform/app-window.ts';
import { type CrashedHalf, crashEvent, exceptionOf } from './crash-event.ts';
import { sendCrashEvent } from './crash-transport.ts';
import { describeError, plainText } from './describe-error.ts';
import { reportingEnabled, userAllows } from './reporting-enabled.ts';

/** A failure that comes back with every frame says nothing new. */
const reported = new Set<string>();

/** Reports a failure that nobody handled. */
export async function reportCrash(error: unknown, half: CrashedHalf = 'node', extra = {}) {
  if (!reportingEnabled() || !userAllows('crashReports')) return;
  const description = error instanceof Error ? describeError(error) : plainText(error);
  if (reported.has(description)) return;
  reported.add(description);
  await sendCrashEvent(crashEvent(half, { exception: exceptionOf(error), extra }));
}

export function reportPageFailures(window: AppWindow) {
  window.on('failed', ({ details, ...failure }) => {
    const error = Object.assign(new Error(), failure);
    console.error('[page] a failure that nobody handled', error);
    reportCrash(error, 'javascript', details ? { details } : {});
  });
}
