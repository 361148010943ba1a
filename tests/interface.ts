/*
 * Serves the built page to a shared browser and installs a fake bridge in it. Calls the page makes
 * are recorded there and answered from a table, in which a test's own answers replace the
 * defaults; subscriptions are kept beside them, so that a test can push values to the page. The
 * test reaches both through page.evaluate, so what crosses over has to be serializable.
 */
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { onTestFinished } from 'vitest';
import type { Bridge } from '../src/bridge/bridge.ts';
import { defaultSettings } from '../src/shared/settings/app-settings.ts';
import type { SignInStatus } from '../src/shared/sign-in/sign-in-status.ts';
import type { AppInfo } from '../src/shared/system/app-info.ts';
import { openBrowser, PAGE_ORIGIN, servePage } from './browser.ts';
import { LIMIT_MS } from './patience.ts';
import { openWindows } from './strovia.ts';

/** The interface in a plain browser, with the test in the place of the main process. */

type Answers = { [Method in keyof Bridge]?: Awaited<ReturnType<Bridge[Method]>> };
type Events = { [Method in keyof Bridge as Method extends `on${string}` ? Method : never]: Bridge[Method] };
/**
 * What a listener receives: the first parameter of the callback that the subscribing method takes.
 */
type Pushed<Method extends keyof Events> = Parameters<Parameters<Events[Method]>[0]>[0];

export interface Interface {
  readonly page: Page;
  /** What the page asked for by one method of the bridge, each with its arguments. */
  asked(method: keyof Bridge): Promise<unknown[][]>;
  /**
   * Reaches the listeners of this moment; a value pushed before the page has subscribed is
   * dropped.
   */
  push<Method extends keyof Events>(method: Method, value: Pushed<Method>): Promise<void>;
}

export const APP_INFO: AppInfo = {
  version: '0.9.0',
  platform: 'linux',
  telemetry: false,
  installId: '00000000-0000-4000-8000-000000000000',
  recordingsHost: null,
  recordingsKey: null,
  signInRequired: true,
  helpLink: 'https://help.test',
  avatarService: null,
  systemLanguage: 'en',
};
const user = { id: 'ada', name: 'Ada', email: 'ada@example.com', image: null, username: 'ada' };
export const SIGNED_IN = { state: 'signed-in', user, provider: 'twitch', logins: ['twitch'] } satisfies SignInStatus;

const ready: Answers = {
  appInfo: APP_INFO,
  getSettings: defaultSettings('/videos', true, true),
  signInStatus: SIGNED_IN,
  getQueue: { version: 1, paused: false, jobs: [] },
  getClips: { version: 2, clips: [] },
  listFonts: { version: 1, fonts: [] },
};

const builtPage = join(import.meta.dirname, '../dist/page');

/** It ends with the process that runs the tests. */
let browser: Promise<Browser> | undefined;

/** Opens the page signed in and set up, unless the answers say otherwise; a method without an answer fails. */
export async function openInterface(answers: Answers = {}, hash = '#/', width = 1400): Promise<Interface> {
  // The promise is kept, not the browser, so calls that overlap share one launch.
  browser ??= openBrowser();
  const page = await (await browser).newPage({ viewport: { width, height: 800 } });
  const shown = { page };
  openWindows.add(shown);
  onTestFinished(async () => {
    openWindows.delete(shown);
    await page.close();
  });
  page.setDefaultTimeout(LIMIT_MS);
  // Has to come before goto, as it runs ahead of the page's own scripts. It runs again on a
  // reload, which therefore starts with an empty record and the first answers. The function
  // travels as source text, so it can use nothing else of this module.
  await page.addInitScript(standIn, { ...ready, ...answers });
  await servePage(page, builtPage);
  await page.goto(`${PAGE_ORIGIN}/${hash}`);
  return {
    page,
    asked: (method) => page.evaluate((name) => window.standIn.asked[name] ?? [], method as string),
    push: (method, value) =>
      page.evaluate(([name, pushed]) => window.standIn.push(name, pushed), [method, value] as const),
  };
}

declare global {
  interface Window {
    standIn: { asked: Record<string, unknown[][]>; push: (method: string, value: unknown) => void };
  }
}

/** Runs in the page. */
function standIn(answers: Record<string, unknown>) {
  const asked: Record<string, unknown[][]> = {};
  const listeners: Record<string, ((value: unknown) => void)[]> = {};
  const request = async (method: string, args: unknown[]) => {
    asked[method] = [...(asked[method] ?? []), args];
    // Changes are merged one level deep into a new object, which answers this call and later
    // getSettings calls; settings handed out earlier stay as they were.
    if (method === 'updateSettings') answers.getSettings = Object.assign({}, answers.getSettings, args[0]);
    const key = method === 'updateSettings' ? 'getSettings' : method;
    // The key decides, not the value, so null counts as an answer. The call is already recorded by
    // now.
    if (!(key in answers)) throw new Error(`The test does not answer ${method}`);
    return answers[key];
  };
  const subscribe = (method: string, listener: (value: unknown) => void) => {
    // Each change makes a new array, so a listener may unsubscribe during a push without
    // disturbing its loop.
    listeners[method] = [...(listeners[method] ?? []), listener];
    return () => {
      listeners[method] = (listeners[method] ?? []).filter((other) => other !== listener);
    };
  };
  const bridge = new Proxy({} as Record<string, unknown>, {
    get: (methods, method: string) => {
      // "on" and a capital letter make a subscription, any other name a request. The function is
      // kept, so the page gets the same one at each access.
      methods[method] ??= /^on[A-Z]/.test(method)
        ? (listener: (value: unknown) => void) => subscribe(method, listener)
        : (...args: unknown[]) => request(method, args);
      return methods[method];
    },
  });
  const push = (method: string, value: unknown) => {
    for (const listener of listeners[method] ?? []) listener(value);
  };
  Object.assign(window, { strovia: bridge, standIn: { asked, push } });
}
