import { expect, test, vi } from 'vitest';
import { notificationsSupported, showNotification } from './notification.ts';
import { startStandInBus } from './stand-in-bus.ts';

const SERVICE = 'org.freedesktop.Notifications';

test('shows notifications, and tells apart how each of them ended', async () => {
  const bus = await startStandInBus();
  expect(await notificationsSupported()).toBe(false);
  const calls: [string, unknown[]][] = [];
  await bus.serve(SERVICE, ({ member, body }) => {
    calls.push([member, body]);
    if (member === 'GetCapabilities') return ['as', ['body']];
    return member === 'Notify' ? ['u', calls.length] : [''];
  });
  expect(await notificationsSupported()).toBe(true);

  const heard: string[] = [];
  const show = (title: string) =>
    showNotification({
      application: 'Strovia',
      desktopEntry: 'strovia',
      title,
      body: 'Click to see them.',
      onClick: () => heard.push(`${title} clicked`),
      onClose: (byUser) => heard.push(`${title} closed by ${byUser ? 'its user' : 'itself'}`),
    });
  await show('first');
  await show('second');
  const close = await show('third');
  await show('fourth');
  expect(calls[1]?.[1].slice(0, 6)).toEqual(['Strovia', 0, '', 'first', 'Click to see them.', ['default', '']]);

  const tell = (member: string, signature: string, ...body: unknown[]) =>
    bus.signal('/org/freedesktop/Notifications', SERVICE, member, signature, ...body);
  await close();
  tell('NotificationClosed', 'uu', 4, 3);
  tell('ActionInvoked', 'us', 2, 'default');
  tell('NotificationClosed', 'uu', 2, 2);
  tell('NotificationClosed', 'uu', 3, 2);
  tell('NotificationClosed', 'uu', 5, 1);
  await vi.waitFor(() =>
    expect(heard).toEqual(['first clicked', 'second closed by its user', 'fourth closed by itself']),
  );
  expect(calls.at(-1)).toEqual(['CloseNotification', [4]]);
  await bus.stop();
});
