import { expect, test, vi } from 'vitest';
import type { Project } from '../../../shared/project/document.ts';
import { sampleClip, sampleProject } from '../../../shared/project/samples.ts';
import { applyTemplate } from '../../../shared/templates/apply-template.ts';
import { sampleTemplate } from '../../../shared/templates/samples.ts';
import { queueVersions } from './queue-versions.ts';

const own = sampleTemplate({ id: 'own' });
const other = sampleTemplate({ id: 'other' });
const clip = applyTemplate(sampleProject({ video: [sampleClip()] }), own, () => 'new');
const group = { name: null, streamerIds: [], namePattern: '', fileNumber: 0 };
const groups = [
  { ...group, id: 'a', templateId: 'other' },
  { ...group, id: 'b', templateId: 'own' },
  { ...group, id: 'c', templateId: 'other' },
];

test('one render is queued for each look, once everything is drawn', async () => {
  const targets = [null, 'a', 'b', 'c'].map((groupId) => ({ groupId, name: `${groupId}` }));
  const addToQueue = vi.fn(async (project: Project) => `job for ${project.template?.id}`);
  const drawnImages = vi.fn(async () => []);
  const queue = () => queueVersions(clip, targets, groups, [own, other], { addToQueue, drawnImages });
  expect(await queue()).toEqual(['job for own', 'job for other']);
  expect(addToQueue.mock.calls.map((call: unknown[]) => call[1])).toEqual([
    [null, 'b'],
    ['a', 'c'],
  ]);

  addToQueue.mockClear();
  drawnImages.mockResolvedValueOnce([]).mockRejectedValueOnce(new Error('broken font'));
  await expect(queue()).rejects.toThrow('broken font');
  expect(addToQueue).not.toHaveBeenCalled();
});
