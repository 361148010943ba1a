// Runs a script of this folder that is written in TypeScript: node scripts/run.mjs scripts/name.ts
import { resolve } from 'node:path';
import { runnerImport } from 'vite';

await runnerImport(resolve(process.argv[2]), { configFile: false, logLevel: 'error' });
