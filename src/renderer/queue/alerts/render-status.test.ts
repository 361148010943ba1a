import { expect, test } from 'vitest';
import { sampleClip, sampleProject } from '../../../shared/project/samples.ts';
import { newQueueJob, type QueueJob } from '../../../shared/queue/queue-document.ts';
import { renderStatus } from './render-status.ts';

function job(id: string, duration: number, fields: Partial<QueueJob> = {}): QueueJob {
  const project = sampleProject({ name: `${id}?`, video: [sampleClip({ duration })] });
  return { ...newQueueJob(id, project, [{ groupId: 'g', folder: '/v', name: null }], {}, 0), ...fields };
}
const rendering = { status: 'rendering', stage: 'encode', progress: 0.5, remaining: 12 } as const;
const done: Partial<QueueJob> = { status: 'done', progress: 1, outputs: ['C:\\v\\done.mp4'], size: 5 };
const queue = (jobs: QueueJob[], paused = false) => ({ version: 1 as const, paused, jobs });

test('two renders of one press count as one, the longer for more', () => {
  const jobs = [job('a', 30, rendering), job('b', 10), job('other', 99)];
  const status = renderStatus(['a', 'b'], queue(jobs), 0);
  expect(status).toMatchObject({ state: 'pending', stage: 'encoding', percent: 38, left: 15 });
  expect(status.files.map(({ name, path }) => [name, path])).toEqual([
    ['a.mp4', null],
    ['b.mp4', null],
  ]);
  expect(renderStatus(['a', 'b'], queue(jobs, true), 0).left).toBe(null);
});

test.each([
  ['while it is being drawn', null, [], { state: 'pending', stage: 'preparing', percent: 0, left: null }],
  [
    'while one still waits',
    ['a', 'b'],
    [job('b', 10), job('a', 30, done)],
    { state: 'pending', percent: 75, files: [{ name: 'done.mp4' }, { name: 'b.mp4' }] },
  ],
  ['once all are done', ['a'], [job('a', 1, done)], { state: 'done', size: 5, files: [{ name: 'done.mp4' }] }],
  ['once all have left', ['a'], [job('b', 1)], { state: 'gone', files: [] }],
  [
    'when one failed',
    ['a', 'b'],
    [job('a', 1, { status: 'failed', failure: 'connection' }), job('b', 1, done)],
    { state: 'failed', failed: ['a'], failure: 'connection' },
  ],
  [
    'when some of its folders took the video',
    ['a'],
    [job('a', 1, { status: 'failed', destinations: [{ groupId: 'g', folder: '/v', name: null, file: '/v/a.mp4' }] })],
    { state: 'failed', files: [{ name: 'a.mp4', path: '/v/a.mp4' }] },
  ],
])('a render %s', (_, ids, jobs, expected) => {
  expect(renderStatus(ids, queue(jobs), 0)).toMatchObject(expected);
});
