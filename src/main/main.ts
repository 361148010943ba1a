import { refusal } from './launch.ts';

const refused = refusal(process.argv, process.execArgv, SHIPPED);
if (refused) {
  process.stderr.write(`${refused}\n`);
  process.exit(1);
}
const { startApp } = await import('./core/start.ts');
// A job that fails in the background must not take the rest of the application with it.
for (const event of ['unhandledRejection', 'uncaughtException']) {
  process.on(event, (error) => console.error('[main] a failure that nobody handled', error));
}
startApp().catch((error) => {
  console.error("[main] Strovia couldn't start", error);
  process.exit(1);
});
