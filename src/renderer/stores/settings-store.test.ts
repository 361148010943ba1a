import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type AppSettings, defaultSettings, type SettingsPatch } from '../../shared/settings/app-settings.ts';

vi.mock('../themes/appearance.ts', () => ({ appearanceOf: () => null, applyAppearance: () => {} }));

/** What the main process holds; its answers wait until the test lets them go, in any order. */
let held: AppSettings;
let answers: (() => Promise<void>)[];
let store: typeof import('./settings-store.ts');
let synced: (changed: { settings: boolean }) => void;

const answerLater = (failure?: Error) =>
  new Promise<AppSettings>((resolve, reject) => {
    const settings = held;
    answers.push(async () => {
      if (failure) reject(failure);
      else resolve(settings);
      await new Promise(setImmediate);
    });
  });
const shown = () => store.settingsNow()?.outputFolder;
const write = (outputFolder: string) => store.updateSettings({ outputFolder });

beforeEach(async () => {
  held = defaultSettings('/videos', true, true);
  answers = [];
  vi.stubGlobal('strovia', {
    getSettings: () => answerLater(),
    updateSettings: (patch: SettingsPatch) => {
      if (patch.outputFolder === '') return answerLater(new Error('too short'));
      held = { ...held, ...patch };
      return answerLater();
    },
    onSyncedChanges: (listener: typeof synced) => {
      synced = listener;
    },
  });
  vi.resetModules();
  store = await import('./settings-store.ts');
  store.subscribe(() => {});
  await answers[0]?.();
});
afterEach(() => vi.unstubAllGlobals());

it('keeps what is typed while the answers to earlier letters come in, in whatever order', async () => {
  write('/a');
  write('/ab');
  await answers[1]?.();
  expect(shown()).toBe('/ab');
  write('/abc');
  await answers[3]?.();
  await answers[2]?.();
  expect(shown()).toBe('/abc');
});

it('lays a change over an answer to a question from before it', async () => {
  synced({ settings: false });
  synced({ settings: true });
  write('/new');
  await answers[1]?.();
  expect(shown()).toBe('/new');
});

it('starts a change of a record inside from the newest one', async () => {
  const bind = (id: 'undo' | 'redo') =>
    store.updateSettings(({ shortcuts }) => ({ shortcuts: { ...shortcuts, [id]: [] } }));
  bind('undo');
  bind('redo');
  expect(store.settingsNow()?.shortcuts).toEqual({ undo: [], redo: [] });
});

it('takes back a change that was refused, and only that one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  write('');
  store.updateSettings({ analytics: false });
  await answers[1]?.();
  expect(store.settingsNow()).toMatchObject({ outputFolder: '/videos', analytics: false });
});
