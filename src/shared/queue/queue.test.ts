import { expect, test } from 'vitest';
import { sampleClip, sampleMedia, sampleProject, sampleText } from '../project/samples.ts';
import { DEFAULT_SETTINGS } from '../project/settings.ts';
import { outputFrame } from '../render/output.ts';
import { outputFileName } from './output-name.ts';
import { newQueueJob, parseQueue, type QueueDocument, type QueueJob } from './queue-document.ts';
import { finishJob, moveJob, nextWaitingJob, retryJob } from './queue-edits.ts';
import { currentLeft, pace, queueEta, waitingEtas } from './time-left.ts';

const idOf = (number: number) => `00000000-0000-4000-8000-${String(number).padStart(12, '0')}`;
const project = (duration: number) => sampleProject({ video: [sampleClip({ duration })] });

function job(number: number, fields: Partial<QueueJob> = {}, duration = 10): QueueJob {
  const destinations = [{ groupId: null, folder: '/videos', name: null }];
  return { ...newQueueJob(idOf(number), project(duration), destinations, {}, 1000), ...fields };
}

const queue = (...jobs: QueueJob[]): QueueDocument => ({ version: 1, paused: false, jobs });
const numbers = ({ jobs }: QueueDocument) => jobs.map(({ id }) => Number(id.slice(-12)));

test.each([
  ['Great moment 🎉.MP4', 'Great moment 🎉.MP4'.slice(0, 12)],
  ['.. : ?', 'clip'],
  ['a  b\tc/d. ', 'a bcd'],
  ['...wait for it', 'wait for it'],
  ['x'.repeat(100), 'x'.repeat(80)],
  [`${'x'.repeat(79)}𝓐𝓑`, 'x'.repeat(79)],
  ['สวัสดี'.repeat(20), 'สวัสดี'.repeat(11)],
  ['con', '_con'],
  ['Lpt1.take two', '_Lpt1.take two'],
  ['console', 'console'],
])('%s becomes a file name', (name, base) => {
  expect([1, 2].map((number) => outputFileName(name, number))).toEqual([`${base}.mp4`, `${base} (2).mp4`]);
});

test('a stored queue comes back without what cannot be read, and with the job that was cut off in front', () => {
  const cutOff = job(3, { status: 'rendering', stage: 'encode', progress: 0.5, startedAt: 5 });
  const { failure: _, texts: __, ...older } = job(4);
  const jobs = [
    job(1),
    job(2, { id: '../../Documents' }),
    cutOff,
    { ...older, error: 'from an older release' },
    { ...job(5), project: { version: 7 } },
    { ...job(6), destinations: [] },
    job(7, { status: 'done', progress: 1, finishedAt: 9 }),
  ];
  const stored = JSON.parse(JSON.stringify({ version: 1, paused: 'true', jobs }));
  const read = parseQueue(stored);
  expect(read.interrupted).toEqual(cutOff);
  expect(read.value).toEqual(queue(job(3), job(1), job(4), job(7, { status: 'done', progress: 1, finishedAt: 9 })));
  expect(parseQueue('nothing').value).toEqual(queue());
});

test('of the edit of a finished job its frame stays, of a failed one everything', () => {
  const edit = sampleProject({
    settings: { ...DEFAULT_SETTINGS, aspect: '4:5', fill: 'color' },
    media: [sampleMedia({ fps: 60, waveform: [0.5] })],
    video: [sampleClip()],
    texts: [sampleText()],
    captions: [{ id: 'c', start: 0, duration: 1, text: 'so' }],
    captionWords: [{ text: 'so', start: 0, end: 1 }],
  });
  const rendering = job(1, { project: edit, texts: { c: { path: '/c.png', h: 8 } }, status: 'rendering' });
  const end = (status: 'done' | 'failed') => finishJob(queue(rendering), rendering.id, { status }).jobs[0];
  expect(end('failed')).toEqual({ ...rendering, status: 'failed' });
  const done = end('done');
  expect(done?.project).toMatchObject({ id: edit.id, texts: [], captions: [], captionWords: [] });
  expect(outputFrame(done?.project ?? sampleProject())).toEqual({ width: 1080, height: 1350, fps: 60 });
  expect(done?.project.settings.fill).toBe('color');
  expect(JSON.stringify(done)).not.toContain('waveform');
  // Those that an earlier release stored whole are relieved at the next start.
  const stored = JSON.parse(JSON.stringify(queue({ ...rendering, status: 'done' })));
  expect(parseQueue(stored).value.jobs).toEqual([done]);
});

test('jobs keep their order: the unfinished ones first, then the last to finish', () => {
  const done = { status: 'done' } as const;
  const all = queue(job(1, { status: 'rendering' }), job(2), job(3, done), job(4), job(5));
  expect(nextWaitingJob(all)?.id).toBe(idOf(2));
  expect(numbers(moveJob(all, idOf(5), -1))).toEqual([1, 5, 3, 2, 4]);
  expect(numbers(moveJob(all, idOf(2), 99))).toEqual([1, 4, 3, 5, 2]);
  expect(moveJob(all, idOf(1), 1)).toBe(all);

  const failed = finishJob(all, idOf(1), { status: 'failed', failure: 'disk-full', encoder: 'libx264' });
  expect(numbers(failed)).toEqual([2, 4, 5, 1, 3]);
  expect(retryJob(failed, idOf(3))).toBe(failed);
  expect(retryJob(failed, idOf(1)).jobs[3]).toEqual(job(1));

  const full = queue(job(0), ...Array.from({ length: 100 }, (_, index) => job(index + 1, done)));
  const after = finishJob(full, idOf(0), done);
  expect([after.jobs.length, after.jobs[0]?.id, after.jobs.at(-1)?.id]).toEqual([100, idOf(0), idOf(99)]);
});

test('the time left follows the pace of the current render', () => {
  const waiting = queue(job(1, {}, 30), job(2, {}, 60));
  expect([...waitingEtas(waiting, 0).values(), queueEta(waiting, 0)]).toEqual([10, 30, 30]);
  const running = job(3, { status: 'rendering', startedAt: 1000, progress: 0.5 }, 20);
  const busy = queue(running, job(1, {}, 30));
  expect([pace(busy, 21000), currentLeft(busy, 21000), queueEta(busy, 21000)]).toEqual([2, 20, 80]);
  expect(currentLeft(queue({ ...running, remaining: 3.6 }), 21000)).toBe(4);
});

test('a job that has only begun goes by the last one that was encoded, not by a guess', () => {
  const begun = job(1, { status: 'rendering', startedAt: 50_000, progress: 0.05 }, 10);
  const done = { status: 'done', startedAt: 1000, finishedAt: 31_000 } as const;
  expect(queueEta(queue(begun, job(2)), 51_000)).toBe(6);
  expect(queueEta(queue(begun, job(2), job(3, { ...done, copied: true }), job(4, done, 20)), 51_000)).toBe(29);
});
