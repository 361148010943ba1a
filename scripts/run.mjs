// Runs a script of this folder that is written in TypeScript: node scripts/run.mjs scripts/name.ts
import { resolve } from 'node:path';
import { loadConfigFromFile, runnerImport } from 'vite';

const { config } = await loadConfigFromFile({ command: 'serve', mode: 'development' });
await runnerImport(resolve(process.argv[2]), { logLevel: 'error', define: config.define });
