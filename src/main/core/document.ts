import { basename } from 'node:path';
import type { Understood } from '../../shared/repair.ts';
import { keepDamaged, readJsonFile, writeJsonFile } from './json-file.ts';

/** A value of the document, with its place in the order of changes. */
interface State<Value> {
  readonly value: Value;
  readonly step: number;
}

/**
 * A document of the user: read once, held in memory, replaced whole by every change and then written.
 * `understand` makes a value of whatever the file holds, and of undefined where there is none. Of a file that it does not
 * understand whole a copy is kept aside, before a change overwrites it. `write` is for what goes into several files.
 */
export function createDocument<Value>(
  file: () => string,
  understand: (raw: unknown) => Understood<Value>,
  write: (value: Value) => Promise<void> = (value) => writeJsonFile(file(), value),
) {
  let current: State<Value> | undefined;
  /** What a change that cannot be saved is taken back to. */
  let settled: State<Value> | undefined;
  let steps = 0;
  let reading: Promise<void> | undefined;
  const changeListeners = new Set<Listener<Value>>();
  const saveListeners = new Set<Listener<Value>>();

  async function read() {
    const raw = await readJsonFile(file());
    const { value, isWhole } = understand(raw);
    if (raw !== undefined && !isWhole) await keepDamaged(file());
    settled = current = { value, step: steps };
  }

  /** Everybody waits for the same first reading. It fails when the file is there and cannot be read. */
  async function load(): Promise<Value> {
    reading ??= read().catch((error) => {
      reading = undefined;
      throw error;
    });
    await reading;
    return now();
  }

  function now(): Value {
    if (!current) throw new Error('a document was used before it was loaded');
    return current.value;
  }

  function show(state: State<Value>) {
    current = state;
    tell(changeListeners, state.value);
  }

  function settle(state: State<Value>) {
    if (!settled || state.step > settled.step) settled = state;
  }

  /** For a request that waits: saved when it is answered. One that cannot be saved is taken back, but a later one stays. */
  async function change(edit: (value: Value) => Value): Promise<Value> {
    if (!current) await load();
    const state = { value: edit(now()), step: ++steps };
    show(state);
    try {
      await write(state.value);
    } catch (error) {
      if (current === state && settled) show(settled);
      throw error;
    }
    settle(state);
    tell(saveListeners, state.value);
    return state.value;
  }

  /** In memory only, until the next change that is written. An edit that answers the same value changes nothing. */
  function hold(edit: (value: Value) => Value): boolean {
    const value = edit(now());
    if (value === now()) return false;
    const state = { value, step: ++steps };
    settle(state);
    show(state);
    return true;
  }

  /** For what has happened already: it stays even when it cannot be written, and the next change writes it. Never fails. */
  async function keep(edit: (value: Value) => Value): Promise<void> {
    if (!hold(edit)) return;
    const value = now();
    try {
      await write(value);
      tell(saveListeners, value);
    } catch (error) {
      console.error(`[documents] couldn't save ${basename(file())}; the next change saves it`, error);
    }
  }

  return {
    load,
    now,
    change,
    keep,
    hold,
    /** Called after every change, before it is saved, and again when one is taken back. */
    onChange: (listener: Listener<Value>) => void changeListeners.add(listener),
    onSaved: (listener: Listener<Value>) => void saveListeners.add(listener),
  };
}

type Listener<Value> = (value: Value) => void;

function tell<Value>(listeners: ReadonlySet<Listener<Value>>, value: Value) {
  for (const listener of listeners) {
    try {
      listener(value);
    } catch (error) {
      console.error("[documents] a change's listener failed", error);
    }
  }
}
