import { afterEach, expect, test, vi } from 'vitest';
import { emptyAccounts } from '../../../shared/accounts/accounts-document.ts';
import { startHistory } from '../../../shared/edits/history.ts';
import { sampleClip, sampleProject } from '../../../shared/project/samples.ts';
import { sampleTemplate } from '../../../shared/templates/samples.ts';
import { showTemplates } from '../../stores/templates-mirror.ts';
import { editorStore } from './editor-store.ts';
import { followKnownLooks } from './known-looks.ts';

afterEach(() => vi.unstubAllGlobals());

test('a look whose template is deleted elsewhere stays until the drag in it has ended', async () => {
  const template = sampleTemplate({ id: 'other' });
  const group = { name: null, streamerIds: [], templateId: 'other', namePattern: '', fileNumber: 0 };
  const accounts = { ...emptyAccounts(), groups: ['one', 'two'].map((id) => ({ ...group, id })) };
  vi.stubGlobal('strovia', {
    onSyncedChanges: () => {},
    onAccountsChanged: () => {},
    getAccounts: async () => accounts,
    listTemplates: async () => ({ version: 1, templates: [template] }),
  });
  let release = () => {};
  const whenReleased = () => new Promise<boolean>((go) => (release = () => go(true)));
  let held = false;
  const pointer = { held: () => held, whenReleased, undone: () => false, endGesture: () => {}, listen: () => () => {} };
  const project = sampleProject({ video: [sampleClip()] });
  const store = editorStore({ base: startHistory(project), viewingId: 'other' });
  const stop = followKnownLooks(store, pointer);
  await vi.waitFor(() => expect(store.now().viewing).toEqual(template));

  held = true;
  showTemplates({ version: 1, templates: [] });
  expect(store.now().viewing).toEqual(template);
  held = false;
  release();
  await vi.waitFor(() => expect(store.now().viewing).toBeNull());
  stop();
});
