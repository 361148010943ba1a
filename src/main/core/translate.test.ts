import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { presenceMessages } from '../presence/presence-messages.ts';
import { changeSettings, loadSettings } from './settings.ts';
import { translate } from './translate.ts';

it('speaks the language of the moment: the chosen one, else the system’s', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'strovia-words-'));
  vi.stubEnv('LC_ALL', 'tr_TR.UTF-8');
  const text = () => translate(presenceMessages.clipsToday, { count: 3 });
  try {
    await loadSettings(join(folder, 'settings.json'), folder);
    expect(text()).toBe('Bugün 3 klip');
    await changeSettings({ language: 'fr' });
    expect(text()).toBe("3 clips aujourd'hui");
  } finally {
    vi.unstubAllEnvs();
    await rm(folder, { recursive: true });
  }
});
