import { expect, test } from 'vitest';
import { sampleProject } from '../project/samples.ts';
import { EMPTY_QUEUE, newQueueJob, type QueueDocument } from '../queue/queue-document.ts';
import { clipStatus, clipsToFinish, nextClips, sameMoment, shownCaptures } from './clip-order.ts';
import { type ClipRecord, ClipRecordSchema, type ClipsDocument } from './clips-document.ts';

const clip = (id: string, captureId: string, changes: Partial<ClipRecord> = {}): ClipRecord => ({
  ...ClipRecordSchema.parse({
    id,
    captureId,
    path: '/x',
    streamerId: null,
    streamerName: '',
    capturedAt: 1,
    seconds: 9,
  }),
  projectId: `edit of ${id}`,
  ...changes,
});
const rendered = { renderedAt: 9 };
const library = (...clips: ClipRecord[]): ClipsDocument => ({ version: 2, clips });
const waitingFor = (projectId: string): QueueDocument => ({
  ...EMPTY_QUEUE,
  jobs: [newQueueJob('job', sampleProject({ id: projectId }), [], {}, 0)],
});
const ids = (clips: readonly ClipRecord[]) => clips.map(({ id }) => id);

test('a rendered clip that is queued again is rendering', () => {
  const again = clip('a', 'first', rendered);
  expect(clipStatus(again, waitingFor('edit of a'))).toBe('rendering');
  expect(clipStatus(again, waitingFor('edit of b'))).toBe('rendered');
  expect(clipStatus(clip('b', 'first', { edited: true }), null)).toBe('editing');
});

test('captures stand with the latest first and without removed clips', () => {
  const clips = library(
    clip('a', 'old'),
    clip('b', 'gone', { removedAt: 2, capturedAt: 9 }),
    clip('c', 'new', { capturedAt: 2 }),
    clip('d', 'old', { removedAt: 2, capturedAt: 9 }),
    clip('e', 'new', { capturedAt: 3 }),
    clip('f', 'as old'),
  );
  expect(shownCaptures(clips).map(({ capturedAt, clips }) => [capturedAt, ...ids(clips)])).toEqual([
    [3, 'c', 'e'],
    [1, 'a'],
    [1, 'f'],
  ]);
  expect(ids(sameMoment(clips, 'edit of e'))).toEqual(['c']);
  expect(ids(sameMoment(clips, 'edit of a'))).toEqual([]);
  expect(clipsToFinish(clips, waitingFor('edit of c'))).toBe(3);
});

test('the next clip to edit comes after the open one, or is the nearest before it', () => {
  const clips = library(
    clip('a', '1'),
    clip('b', '2'),
    clip('c', '3', rendered),
    clip('d', '4'),
    clip('e', '5', rendered),
  );
  const next = (projectId: string) => ids(nextClips(clips, null, projectId)).join('');
  expect(next('edit of b')).toBe('da');
  expect(next('edit of d')).toBe('ba');
  expect(next('no edit')).toBe('');
  expect(nextClips(library(clip('a', '1'), clip('b', '2', rendered)), null, 'edit of a')).toEqual([]);
});
