import { type Message, Variant } from 'dbus-next';
import type { startStandInBus } from './stand-in-bus.ts';

type StandInBus = Awaited<ReturnType<typeof startStandInBus>>;

export const PORTAL = 'org.freedesktop.portal.Desktop';

const requestPath = ({ sender, body }: Message) =>
  `/org/freedesktop/portal/desktop/request/${sender.slice(1).replaceAll('.', '_')}/${body[2].handle_token.value}`;

/**
 * For tests: the desktop's file dialogs. What `onOpen` sends goes out before the call has its answer. The browser asks
 * the same service for other things, and learns that there are none.
 */
export const servePortal = (
  bus: StandInBus,
  version: number,
  onOpen: (call: Message) => void,
  onClose: (call: Message) => void = () => {},
) =>
  bus.serve(PORTAL, (call) => {
    if (call.member === 'Get') return ['v', new Variant('u', version)];
    if (call.member === 'Close') onClose(call);
    if (call.member !== 'OpenFile') return call.member === 'Close' ? [''] : undefined;
    onOpen(call);
    return ['o', requestPath(call)];
  });

/** Answers the question of a call: 0 and the chosen files, or 1 when the user cancelled. */
export const respond = (bus: StandInBus, call: Message, code: number, uris: string[]) =>
  bus.signal(requestPath(call), 'org.freedesktop.portal.Request', 'Response', 'ua{sv}', code, {
    uris: new Variant('as', uris),
  });
