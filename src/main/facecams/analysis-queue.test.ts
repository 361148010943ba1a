import { expect, test } from 'vitest';
import { createAnalysisQueue, type Turn } from './analysis-queue.ts';

test('the most urgent job goes first, by then; among equals the newest, but who waits in the Editor comes in turn', async () => {
  const queue = createAnalysisQueue();
  const done: string[] = [];
  const turns = new Map<string, Turn>();
  const add = (name: string, turn: Turn) => {
    turns.set(name, turn);
    return queue.run(
      () => turns.get(name) ?? 'new',
      async () => done.push(name),
    );
  };
  const jobs = [add('first', 'shown'), add('a', 'new'), add('b', 'new'), add('c', 'stand-in'), add('d', 'shown')];
  jobs.push(add('e', 'editor'));
  turns.set('d', 'editor');
  await Promise.all(jobs);
  expect(done).toEqual(['first', 'd', 'e', 'b', 'a', 'c']);
});

test('a job that fails holds nobody up, and what waits can be dropped', async () => {
  const queue = createAnalysisQueue();
  const fails = queue.run(
    () => 'new',
    () => Promise.reject(new Error('unreadable')),
  );
  const waits = queue.run(
    () => 'new',
    async () => 1,
  );
  queue.drop(new Error('stopped'));
  await expect(waits).rejects.toThrow('stopped');
  await expect(fails).rejects.toThrow('unreadable');
  const next = queue.run(
    () => 'new',
    async () => 2,
  );
  await expect(next).resolves.toBe(2);
});
