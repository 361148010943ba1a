import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { findBrowser } from '../src/platform/chromium/find-browser.ts';
import { systemOf } from '../src/platform/chromium/system.ts';

/** Pages of the browser's own that each window has for its address bar: together they take longer than one of ours. */
const ADDRESS_BAR = 'WebUIOmniboxPopup,WebUIOmniboxAimPopup';

/** The browser that Strovia would take, without Strovia. */
export const openBrowser = () =>
  chromium.launch({
    executablePath: findBrowser(systemOf(process.platform)),
    args: ['--no-sandbox', `--disable-features=${ADDRESS_BAR}`],
  });

export const PAGE_ORIGIN = 'https://app.strovia.invalid';

/** Answers a page's requests for the application's own origin from a folder of built files. */
export const servePage = (page: Page, folder: string) =>
  page.route(`${PAGE_ORIGIN}/**`, (route) => {
    const { pathname } = new URL(route.request().url());
    const path = join(folder, pathname === '/' ? 'index.html' : pathname);
    return existsSync(path) ? route.fulfill({ path }) : route.fulfill({ status: 404 });
  });
