import { Variant } from 'dbus-next';
import { type Bus, messageBus } from './message-bus.ts';

const SERVICE = {
  destination: 'org.freedesktop.Notifications',
  path: '/org/freedesktop/Notifications',
  interface: 'org.freedesktop.Notifications',
};

interface Notification {
  readonly application: string;
  /** The name of the application's desktop file, by which the desktop finds its icon and settings. */
  readonly desktopEntry: string;
  readonly title: string;
  /** The desktop may read markup in it: "&", "<" and ">" come escaped. */
  readonly body: string;
  readonly onClick: () => void;
  /** `byUser`: the user closed it without looking at what it is about. */
  readonly onClose: (byUser: boolean) => void;
}

/** Those that show, by the bus that they were sent over and their id there. */
const shown = new WeakMap<Bus, Map<number, Notification>>();

/** Whether the desktop shows notifications of ours: Linux only. */
export async function notificationsSupported(): Promise<boolean> {
  if (process.platform !== 'linux') return false;
  try {
    const bus = await messageBus('session');
    await bus.call({ ...SERVICE, member: 'GetCapabilities' });
    return true;
  } catch {
    return false;
  }
}

/** Answers, once it shows, how to close it; neither listener hears of that. */
export async function showNotification(notification: Notification): Promise<() => Promise<void>> {
  const bus = await messageBus('session');
  const open = shown.get(bus) ?? (await listen(bus));
  const hints = { 'desktop-entry': new Variant('s', notification.desktopEntry) };
  const { application, title, body } = notification;
  const [id] = await bus.call({
    ...SERVICE,
    member: 'Notify',
    signature: 'susssasa{sv}i',
    body: [application, 0, '', title, body, ['default', ''], hints, -1],
  });
  open.set(id as number, notification);
  return async () => {
    if (!open.delete(id as number)) return;
    await bus.call({ ...SERVICE, member: 'CloseNotification', signature: 'u', body: [id] });
  };
}

const DISMISSED = 2;

async function listen(bus: Bus) {
  const open = new Map<number, Notification>();
  shown.set(bus, open);
  const { destination: sender, interface: face } = SERVICE;
  await bus.listen({ sender, interface: face, member: 'ActionInvoked' }, ({ body: [id] }) => {
    const notification = open.get(id as number);
    open.delete(id as number);
    notification?.onClick();
  });
  await bus.listen({ sender, interface: face, member: 'NotificationClosed' }, ({ body: [id, reason] }) => {
    const notification = open.get(id as number);
    open.delete(id as number);
    notification?.onClose(reason === DISMISSED);
  });
  return open;
}
