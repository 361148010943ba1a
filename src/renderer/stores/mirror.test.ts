import { expect, test, vi } from 'vitest';
import { mirror } from './mirror.ts';

/** A value of the main process: `push` tells it, and each request waits in `asked` for its answer. */
function source() {
  const asked: { resolve: (value: string) => void; reject: () => void }[] = [];
  const listen = vi.fn();
  const store = mirror<string>(listen, () => new Promise((resolve, reject) => asked.push({ resolve, reject })));
  const push = (value: string) => listen.mock.calls[0]?.[0](value);
  return { store, asked, listen, push };
}
const settled = () => new Promise(setImmediate);

test('what is pushed while the first request is under way is newer than its answer', async () => {
  const { store, asked, push } = source();
  store.subscribe(() => {});
  push('pushed');
  asked[0]?.resolve('answered');
  await settled();
  expect(store.current()).toBe('pushed');
});

test('two readers share one subscription and one request, and one that comes after a failure asks again', async () => {
  const { store, asked, listen } = source();
  store.subscribe(() => {});
  store.subscribe(() => {});
  expect([listen.mock.calls.length, asked.length]).toEqual([1, 1]);
  asked[0]?.reject();
  await settled();
  const heard = vi.fn();
  store.subscribe(heard);
  expect([listen.mock.calls.length, asked.length]).toEqual([1, 2]);
  asked[1]?.resolve('answered');
  await settled();
  expect(heard).toHaveBeenCalledOnce();
  expect(store.current()).toBe('answered');
});
