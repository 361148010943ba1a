import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test, vi } from 'vitest';
import { defaultSettings } from '../../../shared/settings/app-settings.ts';
import type { SignInStatus } from '../../../shared/sign-in/sign-in-status.ts';
import type { MachineInfo } from '../../../shared/system/machine-info.ts';
import { LANGUAGES, type Language } from '../../../shared/words/language.ts';
import { SettingsTabs } from '../settings-tabs.tsx';
import { tabContents } from '../tab-contents.tsx';
import { captureSearchNames } from './capture-search-names-messages.ts';
import { overlaySearchNames } from './overlay-search-names-messages.ts';
import { searchNames } from './search-names-messages.ts';
import { splitWords } from './split-words.ts';

const shown = vi.hoisted(() => {
  vi.stubGlobal('navigator', { userAgent: '' });
  return { language: 'en' as Language };
});
vi.mock('react', async (original) => ({
  ...(await original<typeof import('react')>()),
  useSyncExternalStore: (_: unknown, current: () => unknown) => current(),
}));
vi.mock('../../words/language-store.ts', () => ({ useLanguage: () => shown.language }));
vi.mock('../../stores/system-info.ts', () => ({
  useSystemInfo: () =>
    ({ platform: 'linux', gpuVendors: ['nvidia'], cpuThreads: 8, avx2: true }) as unknown as MachineInfo,
}));
vi.mock('../../stores/app-info.ts', () => ({ useAppInfo: () => ({ version: '1.0.0', helpLink: null }) }));

const user = { id: 'ada', name: 'Ada', email: 'ada@example.com', image: null, username: 'ada' };
const SIGN_INS: SignInStatus[] = [{ state: 'signed-in', user, provider: 'kick' }, { state: 'signed-out' }];

/** Whether a search finds a setting by itself, for somebody with an account or without one. */
const isFound = (query: string) =>
  SIGN_INS.some((signIn) => {
    const contents = tabContents({
      settings: defaultSettings('/videos', true, true),
      update: async () => true,
      signIn,
    });
    const tabs = <SettingsTabs active="general" onSelect={() => {}} query={query} contents={contents} />;
    return /class="sv-setting(?![^"]* by-place)/.test(renderToStaticMarkup(tabs));
  });

const everyName = Object.entries({ ...searchNames, ...captureSearchNames, ...overlaySearchNames });

test.each(LANGUAGES)('every setting is found by its other names, in %s', (language) => {
  shown.language = language;
  // All words at once: one that a row doesn't know would hide it.
  const lost = everyName.filter(([, names]) => !isFound(splitWords(names[language]).join(' ')));
  expect(lost.map(([setting]) => setting)).toEqual([]);
});
