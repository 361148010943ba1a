import { spawn } from 'node:child_process';
import { setTimeout } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { processesOfMac, processMeter } from './process-loads.ts';

test('tells the load of page processes, also of those that another process started', async () => {
  const busy = 'while :; do :; done';
  const browser = spawn('sh', ['-c', `sh -c '${busy}' --type=renderer & sleep 30 & wait`], { detached: true });
  const measure = processMeter();
  await measure();
  await setTimeout(1000);
  const { page, graphics } = await measure();
  process.kill(-(browser.pid ?? Number.NaN), 'SIGKILL');
  expect(page.cpuPercent).toBeGreaterThan(0);
  expect(page.cpuPercent).toBeLessThan(230);
  expect(page.memoryBytes).toBeGreaterThan(100_000);
  expect(graphics).toEqual({ cpuPercent: 0, memoryBytes: 0 });
});

test('reads the list of macOS', () => {
  const answer =
    '    1     0  20480   1:02.50 /sbin/launchd\n 5012  5000 102400  10:00:01.25 /A/Strovia --type=renderer\n';
  expect(processesOfMac(answer)).toEqual([
    { pid: 1, parent: 0, memoryBytes: 20_971_520, cpuSeconds: 62.5, command: '/sbin/launchd' },
    { pid: 5012, parent: 5000, memoryBytes: 104_857_600, cpuSeconds: 36_001.25, command: '/A/Strovia --type=renderer' },
  ]);
});
