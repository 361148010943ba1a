/*
 * Checks the project that templates are designed on when there is no clip: once with the real
 * sample video and once with a substitute. Each test imports the modules anew against a temporary
 * folder, so the copying of the sample starts from nothing, and the German names come from the
 * stubbed system language.
 */
import { createHash } from 'node:crypto';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

let folder = '';
beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-sample-'));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.stubEnv('STROVIA_SYSTEM_LANGUAGES', 'de');
  vi.resetModules();
  const { loadSettings } = await import('../core/settings.ts');
  await loadSettings(join(folder, 'settings.json'), folder);
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true, force: true });
});

test('the sample is copied once, and its project has its cam and its captions', async () => {
  const { TEMPLATE_SAMPLE_FILE: sample } = await import('./template-sample.ts');
  const { templateSampleProject } = await import('./sample-project.ts');
  // The copy of a run that lost its power is none.
  mkdirSync(join(folder, 'samples'));
  writeFileSync(join(folder, 'samples', sample.name), '');
  // Two calls at once must share one copy; the folder is later expected to hold that single file,
  // with no partial one beside it.
  const [project] = await Promise.all([templateSampleProject(), templateSampleProject()]);
  expect(project).toMatchObject({ name: 'Neue Vorlage', facecams: [{ suggested: false }] });
  // One for each row of the spoken text in `sample-words.ts`, so adding or removing a row there
  // changes this number.
  expect(project?.captions).toHaveLength(43);
  expect(project?.media).toMatchObject([{ duration: sample.seconds, width: 1920, hasAudio: true }]);

  const samples = join(folder, 'samples');
  expect(readdirSync(samples)).toEqual([sample.name]);
  const digest = createHash('sha256')
    .update(readFileSync(join(samples, sample.name)))
    .digest('hex');
  // Cut at dashes and dots, the third part of the file name is the first 8 digits of its SHA-256.
  // A new sample file therefore needs a new name and a new digest together.
  expect([digest, digest.slice(0, 8)]).toEqual([sample.sha256, sample.name.split(/[-.]/)[2]]);
});

test('without the sample there is a moving picture all the same, and the next time it is looked for again', async () => {
  vi.stubEnv('STROVIA_TEMPLATE_SAMPLE', join(folder, 'gone.mp4'));
  const { templateSampleProject } = await import('./sample-project.ts');
  const project = await templateSampleProject();
  // The substitute lasts 12 s and gets neither cam nor captions, since those fit the real video
  // only.
  expect(project).toMatchObject({ media: [{ duration: 12 }], facecams: [], captions: [] });
  // The module is not imported again, so this shows that a failed search is not remembered.
  vi.stubEnv('STROVIA_TEMPLATE_SAMPLE', undefined);
  expect((await templateSampleProject())?.captions).toHaveLength(43);
});
