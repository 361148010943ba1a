import { useSyncExternalStore } from 'react';

/** Whoever listens hears when something is another; what it is, they ask themselves. */
interface Signal {
  readonly tell: () => void;
  readonly subscribe: (listener: () => void) => () => void;
}

export function signal(): Signal {
  const listeners = new Set<() => void>();
  return {
    tell: () => {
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

/** One value outside of components, for all that show it. */
export interface Store<Value> {
  readonly current: () => Value;
  readonly emit: (value: Value) => void;
  readonly subscribe: Signal['subscribe'];
}

export function storeOf<Value>(first: Value): Store<Value> {
  let value = first;
  const { tell, subscribe } = signal();
  return {
    current: () => value,
    emit: (next) => {
      value = next;
      tell();
    },
    subscribe,
  };
}

/** The value; the component is drawn again with every new one. */
export const useStore = <Value>({ subscribe, current }: Pick<Store<Value>, 'current' | 'subscribe'>): Value =>
  useSyncExternalStore(subscribe, current);
