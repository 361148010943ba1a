import { setTimeout as sleep } from 'node:timers/promises';
import { refusal, TOOL_WATCHDOG_FLAG } from './launch.ts';

/** How long a start that has failed may still take to tell of it. */
const REPORT_LIMIT = 3000;

// Whoever read the output may have gone. Without a listener that is a failure to write about, which fails the same way:
// it would go on for ever, and leave no time for anything else.
for (const output of [process.stdout, process.stderr]) output.on('error', () => {});

const refused = refusal(process.argv, process.execArgv, SHIPPED);
if (refused) {
  process.stderr.write(`${refused}\n`);
  process.exit(1);
}
const watchdogFlag = process.argv.indexOf(TOOL_WATCHDOG_FLAG);
if (watchdogFlag >= 0) {
  const { runToolWatchdog } = await import('./tools/tool-watchdog.ts');
  runToolWatchdog(process.argv.slice(watchdogFlag + 1));
} else {
  const { keepWarnings } = await import('./reports/activity-log.ts');
  keepWarnings();
  const { reportCrash } = await import('./reports/crash-reports.ts');
  const { startApp } = await import('./start/start.ts');
  // A job that fails in the background must not take the rest of the application with it.
  for (const event of ['unhandledRejection', 'uncaughtException']) {
    process.on(event, (error) => {
      console.error('[main] a failure that nobody handled', error);
      reportCrash(error);
    });
  }
  startApp().catch(async (error) => {
    console.error("[main] Strovia couldn't start", error);
    await Promise.race([reportCrash(error), sleep(REPORT_LIMIT)]);
    process.exit(1);
  });
}
