import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { basename } from 'node:path';
import { defineConfig } from 'vitest/config';

const here = import.meta.dirname;
const commit =
  spawnSync('git', ['rev-parse', '--short=8', 'HEAD'], { cwd: here, encoding: 'utf8' }).stdout?.trim() ?? '';

const emojiPictures = readdirSync(`${here}/node_modules/@discordapp/twemoji/dist/svg`);

const outFor = (mode: string) => (mode === 'shipped' ? `${here}/dist/shipped` : `${here}/dist`);

/** The page, the script that runs before it, and the Node.js side, each built on its own. */
export default defineConfig(({ mode }) => ({
  root: 'src/renderer',
  worker: { format: 'es' as const },
  builder: {},
  define: {
    SHIPPED: JSON.stringify(mode === 'shipped'),
    COMMIT: JSON.stringify(commit),
    EMOJI_NAMES: JSON.stringify(emojiPictures.map((file) => basename(file, '.svg')).join(' ')),
  },
  // One large file: the page reads it from this computer, where many small ones would take longer.
  build: { sourcemap: true, emptyOutDir: true, reportCompressedSize: false, chunkSizeWarningLimit: 5000 },
  environments: {
    client: { build: { outDir: `${outFor(mode)}/page`, target: 'chrome120', assetsInlineLimit: 0 } },
    preload: {
      consumer: 'client' as const,
      build: {
        outDir: `${outFor(mode)}/preload`,
        target: 'chrome120',
        copyPublicDir: false,
        rolldownOptions: {
          input: { preload: `${here}/src/bridge/preload.ts` },
          output: { format: 'iife' as const, entryFileNames: '[name].js' },
        },
      },
    },
    ssr: {
      build: {
        outDir: `${outFor(mode)}/main`,
        target: 'node20',
        rolldownOptions: {
          input: {
            main: `${here}/src/main/main.ts`,
            facecams: `${here}/src/main/facecams/process/process.ts`,
            'sound-shift': `${here}/src/main/live/sound-sync/sound-shift-worker.ts`,
          },
          // All in one folder, so that a module finds the page and its own neighbours wherever it ends up.
          output: { chunkFileNames: '[name].js' },
        },
      },
    },
  },
  test: {
    root: here,
    // What works in the background gets next to nothing of a busy machine, and tests wait for it.
    env: { STROVIA_TOOL_PRIORITY: 'normal' },
    // A busy machine takes its time.
    expect: { poll: { timeout: 120_000 } },
    testTimeout: 600_000,
    // Waits inside end after two minutes, and say what they waited for.
    hookTimeout: 600_000,
    runner: 'tests/limited-loading.ts',
    globalSetup: ['tests/own-temp.ts'],
    setupFiles: ['tests/patience.ts'],
    projects: [
      {
        extends: true as const,
        test: {
          name: 'unit',
          root: here,
          include: ['{src,service}/**/*.test.ts'],
          exclude: ['src/{shared,renderer}/**'],
          sequence: { groupOrder: 1 },
        },
      },
      {
        extends: true as const,
        test: {
          name: 'page',
          root: here,
          include: ['src/renderer/**/*.test.{ts,tsx}'],
          // A thread begins sooner than a process, which only tests that start programs are quicker in.
          pool: 'threads' as const,
          sequence: { groupOrder: 1 },
          // Other stylesheets are empty in tests.
          css: { include: [/\?raw$/] },
        },
      },
      {
        extends: true as const,
        test: {
          name: 'rules',
          root: here,
          include: ['src/shared/**/*.test.ts'],
          // Rules keep nothing to themselves: one load of them does for many files.
          isolate: false,
          sequence: { groupOrder: 1 },
        },
      },
      {
        extends: true as const,
        test: {
          name: 'app',
          root: here,
          include: ['tests/**/*.test.ts'],
          // A browser and what drives it serve many files.
          isolate: false,
          // A window keeps more than one processor busy. With more of them each test takes longer, and all together no less.
          maxWorkers: '60%',
          globalSetup: ['tests/build-first.ts'],
          setupFiles: ['tests/tell-failures.ts'],
        },
      },
    ],
  },
}));
