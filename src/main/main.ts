import { refusal } from './launch.ts';

const refused = refusal(process.argv, process.execArgv, SHIPPED);
if (refused) {
  process.stderr.write(`${refused}\n`);
  process.exit(1);
}
const { startApp } = await import('./core/start.ts');
await startApp();
