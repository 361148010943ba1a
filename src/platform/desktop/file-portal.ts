import { randomBytes } from 'node:crypto';
import { fileURLToPath } from 'node:url';
import { Variant } from 'dbus-next';
import { existingFolder } from './existing-folder.ts';
import { type FileRequest, globOf } from './file-chooser.ts';
import { type Bus, BusError, messageBus } from './message-bus.ts';

const PORTAL = { destination: 'org.freedesktop.portal.Desktop', path: '/org/freedesktop/portal/desktop' };
const CHOOSER = 'org.freedesktop.portal.FileChooser';
const REQUEST = 'org.freedesktop.portal.Request';
/** Older choosers cannot pick folders. */
const OLDEST_CHOOSER = 3;
const CANCELLED = 2;

type PortalFailure = 'no-bus' | 'old-portal' | 'timeout' | 'no-portal' | 'failed';

export class PortalError extends Error {
  readonly reason: PortalFailure;
  /** The message bus's own name for the failure. */
  readonly errorName: string | null;

  constructor(reason: PortalFailure, errorName: string | null = null) {
    super(`file chooser portal: ${reason}${errorName ? ` (${errorName})` : ''}`);
    this.name = 'PortalError';
    this.reason = reason;
    this.errorName = errorName;
  }
}

/** A dialog that is on the screen. */
export interface OpenFileDialog {
  /** The chosen paths; none when the user cancelled. */
  readonly answer: Promise<string[]>;
  close(): Promise<void>;
}

interface Portal {
  readonly bus: Bus;
  /** What to do with the response to a request, by the request's path. */
  readonly waiting: Map<string, (code: number, results: Record<string, Variant>) => void>;
}

const portals = new WeakMap<Bus, Promise<Portal>>();

/** Asks with the desktop's own file dialog, which works from within sandboxes too. */
export async function openPortalDialog(request: FileRequest): Promise<OpenFileDialog> {
  const { bus, waiting } = await sharedPortal();
  const token = `strovia_${randomBytes(8).toString('hex')}`;
  let path = `/org/freedesktop/portal/desktop/request/${bus.name.slice(1).replaceAll('.', '_')}/${token}`;
  const close = async () => {
    await bus.call({ destination: PORTAL.destination, path, interface: REQUEST, member: 'Close' }).catch(() => {});
  };

  let settle: (paths: string[]) => void = () => {};
  const answer = new Promise<string[]>((resolve) => {
    settle = resolve;
  });
  // The response may come before the call has returned.
  waiting.set(path, (code, results) => settle(code === 0 ? pathsOf(results.uris?.value) : []));
  try {
    const [given] = await bus.call({
      ...PORTAL,
      interface: CHOOSER,
      member: 'OpenFile',
      signature: 'ssa{sv}',
      body: ['', request.title ?? '', await portalOptions(request, token)],
    });
    const waiter = waiting.get(path);
    if (typeof given === 'string' && given !== path && waiter) {
      waiting.delete(path);
      waiting.set(given, waiter);
      path = given;
    }
  } catch (error) {
    waiting.delete(path);
    close();
    throw portalError(error, 'failed');
  }
  return {
    answer,
    close: () => {
      waiting.delete(path);
      settle([]);
      return close();
    },
  };
}

async function sharedPortal(): Promise<Portal> {
  const bus = await messageBus('session').catch((error) => {
    throw portalError(error, 'no-bus');
  });
  let portal = portals.get(bus);
  if (!portal) {
    portal = setUp(bus);
    portals.set(bus, portal);
    portal.catch(() => portals.delete(bus));
  }
  return portal;
}

async function setUp(bus: Bus): Promise<Portal> {
  const waiting: Portal['waiting'] = new Map();
  const cancelAll = () => {
    for (const answer of waiting.values()) answer(CANCELLED, {});
    waiting.clear();
  };
  bus.onEnd((error) => {
    console.warn('The session bus connection for file pickers broke:', error ?? 'it closed');
    cancelAll();
  });
  try {
    await bus.listen({ sender: PORTAL.destination, interface: REQUEST, member: 'Response' }, ({ path, body }) => {
      const [code, results] = body as [number, Record<string, Variant>];
      waiting.get(path)?.(code, results);
      waiting.delete(path);
    });
    const daemon = 'org.freedesktop.DBus';
    await bus.listen(
      { sender: daemon, interface: daemon, member: 'NameOwnerChanged', arg0: PORTAL.destination },
      ({ body: [, oldOwner] }) => {
        if (oldOwner) cancelAll();
      },
    );
    const [version] = (await bus.call({
      ...PORTAL,
      interface: 'org.freedesktop.DBus.Properties',
      member: 'Get',
      signature: 'ss',
      body: [CHOOSER, 'version'],
    })) as [Variant<number>];
    if (!(version.value >= OLDEST_CHOOSER)) throw new PortalError('old-portal');
    return { bus, waiting };
  } catch (error) {
    throw portalError(error, 'no-portal');
  }
}

function portalError(error: unknown, otherwise: PortalFailure): unknown {
  if (!(error instanceof BusError)) return error;
  return new PortalError(error.reason === 'refused' ? otherwise : error.reason, error.errorName);
}

async function portalOptions(request: FileRequest, token: string): Promise<Record<string, Variant>> {
  const options: Record<string, Variant> = { handle_token: new Variant('s', token) };
  if (request.pick === 'files') options.multiple = new Variant('b', true);
  if (request.pick === 'folder') options.directory = new Variant('b', true);
  if (request.buttonLabel) options.accept_label = new Variant('s', request.buttonLabel);
  const filters = (request.filters ?? []).filter(({ extensions }) => extensions.length > 0);
  if (filters.length > 0) {
    const globs = filters.map(({ name, extensions }) => [name, extensions.map((extension) => [0, globOf(extension)])]);
    options.filters = new Variant('a(sa(us))', globs);
  }
  const folder = await existingFolder(request.startAt);
  if (folder) options.current_folder = new Variant('ay', Buffer.from(`${folder}\0`));
  return options;
}

function pathsOf(addresses: unknown): string[] {
  if (!Array.isArray(addresses)) return [];
  return addresses.flatMap((address) => {
    if (typeof address !== 'string' || !/^file:\/\/(localhost)?\/[^?#]*$/i.test(address)) return [];
    try {
      return [fileURLToPath(address)];
    } catch {
      return [];
    }
  });
}
