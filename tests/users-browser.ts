import { readFileSync, writeFileSync } from 'node:fs';
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { onTestFinished, vi } from 'vitest';
import { openBrowser } from './browser.ts';

/** The user's own browser, as far as Strovia can tell. */
export async function usersBrowser() {
  const folder = await mkdtemp(join(tmpdir(), 'browser-'));
  const log = join(folder, 'opened');
  writeFileSync(log, '');
  writeFileSync(join(folder, 'xdg-open'), `#!/bin/sh\necho "$1" >> ${log}\n`, { mode: 0o755 });
  const browser = await openBrowser();
  onTestFinished(() => browser.close());
  let seen = 0;
  return {
    /** What Strovia has to run with. */
    env: { PATH: `${folder}:${process.env.PATH}` },
    /** The next page that Strovia opens. */
    opened: async (): Promise<Page> => {
      const address = await vi.waitFor(() => readFileSync(log, 'utf8').split('\n')[seen] || Promise.reject());
      seen += 1;
      const page = await browser.newPage();
      await page.goto(address);
      return page;
    },
  };
}
