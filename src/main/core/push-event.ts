import { type EventKey, type EventValue, events } from '../../bridge/channels.ts';
import type { AppWindow } from '../../platform/app-window.ts';
import type { Shell } from '../../platform/shell.ts';

type Pushed<Key extends EventKey> = EventValue<Key> extends void ? [] : [value: EventValue<Key>];

let everyWindow: Pick<Shell, 'broadcast'> | null = null;

/** Called once the shell stands; until then there is no window that an event could reach. */
export function pushThrough(shell: Pick<Shell, 'broadcast'>) {
  everyWindow = shell;
}

/** Tells every open window. */
export function pushEvent<Key extends EventKey>(key: Key, ...[value]: Pushed<Key>) {
  everyWindow?.broadcast(events[key].channel, value);
}

/** Tells one window; one that has been closed meanwhile is skipped. */
export function pushEventTo<Key extends EventKey>(window: AppWindow, key: Key, ...[value]: Pushed<Key>) {
  if (!window.closed) window.send(events[key].channel, value);
}
