/** What the page last heard of a value that the main process owns; null before the first time. */
export interface BridgeStore<Value> {
  readonly current: () => Value | null;
  readonly emit: (value: Value) => void;
  /** For `useSyncExternalStore(store.subscribe, store.current)`. */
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
