import { expect, test } from 'vitest';
import { emptyAccounts } from '../src/shared/accounts/accounts-document.ts';
import type { ClipRecord } from '../src/shared/clips/clips-document.ts';
import { sampleClip, sampleMedia, sampleProject } from '../src/shared/project/samples.ts';
import { openInterface } from './interface.ts';

const project = sampleProject({ name: 'The clutch', video: [sampleClip()] });
const record = (id: string, streamerName: string, projectId: string | null = null): ClipRecord => ({
  ...{ id, captureId: 'press', path: `/${id}.mp4`, streamerId: null, streamerName, capturedAt: 1, seconds: 10 },
  ...{ projectId, edited: false, renderedAt: null, removedAt: null, framed: false, note: null, source: null },
});

test('another view of the moment goes on a layer, by its button or where it is dropped', async () => {
  const { page, asked } = await openInterface(
    {
      getProject: project,
      saveProject: project,
      missingMedia: [],
      getAccounts: emptyAccounts(),
      getClips: { version: 2, clips: [record('open', 'Luna', project.id), record('other', 'Mirko')] },
      importClip: sampleMedia({ id: 'mirko', path: '/other.mp4', duration: 10 }),
    },
    '#/editor',
  );
  const layers = async () => {
    const [saved] = (await asked('saveProject')).at(-1) ?? [];
    return (saved as typeof project | undefined)?.overlays.map(({ mediaId, volume }) => [mediaId, volume]);
  };
  const add = page.getByRole('button', { name: "Add Mirko's POV on a layer at the playhead" });
  await add.click();
  await page.getByText("Mirko's POV added on a layer").waitFor();
  await expect.poll(layers).toEqual([['mirko', 0]]);
  await page.keyboard.press('Control+z');
  await expect.poll(layers).toEqual([]);

  await page.getByText('Mirko', { exact: true }).dragTo(page.locator('[data-row="v1"]').last());
  await expect.poll(layers).toEqual([['mirko', 0]]);
});
