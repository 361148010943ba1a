/*
 * Tests how the page comes to its language and how elements get into translated sentences. The
 * first test runs the language and settings stores against a stubbed `document` and `strovia`; the
 * second renders a message with a tag to markup.
 */
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { defaultSettings } from '../../shared/settings/app-settings.ts';
import { topBarMessages } from '../frame/top-bar/top-bar-messages.ts';
import { pageTranslator } from './use-t.ts';

vi.mock('../themes/appearance.ts', () => ({ appearanceOf: () => null, applyAppearance: () => {} }));

const page = { lang: '' };
const updateSettings = vi.fn();
beforeEach(() => {
  // The language store keeps its state in module variables, so a test has to import it anew to
  // start from null.
  vi.resetModules();
  vi.stubGlobal('document', { documentElement: page });
  vi.stubGlobal('strovia', {
    getSettings: async () => defaultSettings('/videos', true, true),
    appInfo: async () => ({ systemLanguage: 'de' }),
    updateSettings,
  });
});
afterEach(() => vi.unstubAllGlobals());

it('knows its language once the main process has answered, changes it before that is saved, and back if that fails', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const store = await import('./language-store.ts');
  const shown: (string | null)[] = [store.current()];
  // Subscribing is what starts the store; until then it asks for nothing.
  store.subscribe(() => shown.push(store.current()));
  await vi.waitFor(() => expect(page.lang).toBe('de'));

  updateSettings.mockRejectedValue(new Error('the disk is full'));
  const { updateSettings: change } = await import('../stores/settings-store.ts');
  const saved = change({ language: 'tr' });
  // Nothing is awaited between the change and this line: 'tr' must show while the save is still
  // under way.
  expect(shown).toEqual([null, 'de', 'tr']);
  expect(page.lang).toBe('tr');
  expect(updateSettings).toHaveBeenCalledExactlyOnceWith({ language: 'tr' });
  // The promise resolves although saving failed; the failure is logged and the language goes back
  // to 'de'.
  await saved;
  expect(logged).toHaveBeenCalledOnce();
  expect(page.lang).toBe('de');
});

it('lays elements into a sentence where each language wants them', () => {
  const t = pageTranslator('tr');
  const b = (text: React.ReactNode[]) => createElement('b', null, ...text);
  expect(renderToStaticMarkup(t.rich(topBarMessages.downloadingTools, { percent: 42, b }))).toBe(
    'Araçlar indiriliyor <b>%42</b>',
  );
  expect(pageTranslator('tr')).toBe(t);
});
