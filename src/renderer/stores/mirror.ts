import { type Store, storeOf } from './store.ts';

interface Mirror<Value> extends Pick<Store<Value | null>, 'current' | 'subscribe'> {
  readonly emit: (value: Value) => void;
  readonly load: () => void;
}

/**
 * What the page last heard of a value that the main process owns, null before the first time. It follows an event from
 * its first reader on: `mirror(strovia.onQueue, strovia.getQueue)`, each in an arrow function, since the module may load
 * before the bridge. It listens first and then asks once: a value that is pushed meanwhile is newer than the answer.
 * After a request that failed, the next reader asks again.
 */
export function mirror<Value>(
  listen: (hear: (value: Value) => void) => void,
  ask: () => Promise<Value>,
  /** Hears of every value before the readers do. */
  onValue?: (next: Value, previous: Value | null) => void,
): Mirror<Value> {
  const store = storeOf<Value | null>(null);
  let listening = false;
  let asking = false;

  const emit = (value: Value) => {
    onValue?.(value, store.current());
    store.emit(value);
  };
  async function load() {
    if (!listening) listen(emit);
    listening = true;
    if (asking || store.current() !== null) return;
    asking = true;
    const answer = await ask().catch(() => null);
    asking = false;
    if (answer !== null && store.current() === null) emit(answer);
  }
  return {
    ...store,
    emit,
    load,
    subscribe: (listener) => {
      const stop = store.subscribe(listener);
      void load();
      return stop;
    },
  };
}
