import { useSyncExternalStore } from 'react';

/** What the page last heard of a value that the main process owns; null before the first time. */
export interface BridgeStore<Value> {
  readonly current: () => Value | null;
  readonly emit: (value: Value) => void;
  readonly subscribe: (listener: () => void) => () => void;
}

export function bridgeStore<Value>(): BridgeStore<Value> {
  let snapshot: Value | null = null;
  const listeners = new Set<() => void>();
  return {
    current: () => snapshot,
    emit: (value) => {
      snapshot = value;
      for (const listener of listeners) listener();
    },
    subscribe: (listener) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}

/**
 * A store that follows an event of the main process from its first reader on:
 * `mirror(strovia.onQueue, strovia.getQueue)`, each in an arrow function, since the module may load before the bridge.
 * It listens first and then asks once: a value that is pushed meanwhile is newer than the answer. After a request that
 * failed, the next reader asks again.
 */
export function mirror<Value>(
  listen: (hear: (value: Value) => void) => void,
  ask: () => Promise<Value>,
  /** Hears of every value before the readers do. */
  onValue?: (next: Value, previous: Value | null) => void,
): BridgeStore<Value> & { readonly load: () => void } {
  const store = bridgeStore<Value>();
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

/** The value, or null until it is known; the component is drawn again with every new one. */
export const useStore = <Value>(store: Pick<BridgeStore<Value>, 'current' | 'subscribe'>): Value | null =>
  useSyncExternalStore(store.subscribe, store.current);
