import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

let folder = '';
let file = '';
let settings: typeof import('./settings.ts');

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-settings-'));
  file = join(folder, 'settings.json');
  vi.resetModules();
  settings = await import('./settings.ts');
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

test('a change is current at once, and on disk when it is answered', async () => {
  expect(() => settings.currentSettings()).toThrow('before it was loaded');
  await settings.loadSettings(file, '/videos');
  const seen: string[] = [];
  vi.spyOn(console, 'error').mockImplementation(() => {});
  settings.onSettingsChange(() => {
    throw new Error('a listener that fails holds up nobody');
  });
  settings.onSettingsChange(() => seen.push(`now ${settings.currentSettings().language}`));
  settings.onSettingsSaved(({ language }) => seen.push(`saved ${language}`));

  const change = settings.changeSettings({ language: 'de' });
  expect(seen).toEqual(['now de']);
  expect(await change).toMatchObject({ language: 'de', outputFolder: '/videos' });
  expect(seen).toEqual(['now de', 'saved de']);
  expect(JSON.parse(readFileSync(file, 'utf8'))).toStrictEqual(settings.currentSettings());
  await expect(settings.changeSettings({ language: 'klingon' })).rejects.toThrow();
  expect(settings.currentSettings().language).toBe('de');
});

test('a change that cannot be saved is taken back, but a later one stays', async () => {
  await settings.loadSettings(file, '/videos');
  const languages: string[] = [];
  settings.onSettingsChange(() => languages.push(settings.currentSettings().language));
  mkdirSync(`${file}.tmp`);

  const first = settings.changeSettings({ language: 'de' });
  await new Promise(process.nextTick);
  const second = settings.changeSettings({ theme: 'mono' });
  await expect(first).rejects.toThrow('EISDIR');
  expect(settings.currentSettings()).toMatchObject({ language: 'de', theme: 'mono' });
  await expect(second).rejects.toThrow('EISDIR');
  expect(settings.currentSettings()).toMatchObject({ language: 'auto', theme: 'studio' });
  expect(languages).toEqual(['de', 'de', 'auto']);
});

test('a document that is there but cannot be read is an error, one of another shape is kept aside', async () => {
  mkdirSync(file);
  await expect(settings.loadSettings(file, '/videos')).rejects.toThrow('EISDIR');
  rmSync(file, { recursive: true });
  writeFileSync(file, '["theme"]');
  expect(await settings.loadSettings(file, '/videos')).toMatchObject({ theme: 'studio' });
  expect(readFileSync(`${file}.damaged`, 'utf8')).toBe('["theme"]');
});
