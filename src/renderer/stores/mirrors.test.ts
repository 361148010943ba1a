import { expect, test } from 'vitest';
import { type LiveStatusSnapshot, OFFLINE } from '../../shared/live/live-status.ts';
import { sampleProject } from '../../shared/project/samples.ts';
import { EMPTY_QUEUE, newQueueJob, type QueueDocument } from '../../shared/queue/queue-document.ts';
import { NOT_READY, newlyLive } from './live-status-mirror.ts';
import { keepWhileSame, sameJobs } from './queue-mirror.ts';

test('a queue that only goes on rendering stays the same object', () => {
  const job = { ...newQueueJob('a', sampleProject(), [], {}, 0), status: 'rendering' as const };
  const queue = (changes: Partial<typeof job>): QueueDocument => ({ ...EMPTY_QUEUE, jobs: [{ ...job, ...changes }] });
  const keep = keepWhileSame(sameJobs);
  const first = keep(queue({}));
  expect(keep(queue({ progress: 0.5 }))).toBe(first);
  expect(keep({ ...queue({}), paused: true })).not.toBe(first);
  expect(keep(null)).toBeNull();
});

test('a streamer has just gone live when the last check saw them offline', () => {
  const checked = (live: string[], check: Partial<typeof NOT_READY> = {}): LiveStatusSnapshot => ({
    status: Object.fromEntries(['ada', 'bob'].map((id) => [id, { ...OFFLINE, live: live.includes(id) }])),
    check: { ...NOT_READY, ready: true, ...check },
  });
  const now = checked(['ada', 'bob']);
  expect(newlyLive(checked(['bob']), now)).toEqual(['ada']);
  expect(newlyLive(checked([], { stale: ['ada'] }), now)).toEqual(['bob']);
  expect(newlyLive(checked([], { ready: false }), now)).toEqual([]);
  expect(newlyLive(null, now)).toEqual([]);
});
