import type { Duplex } from 'node:stream';
import dbus, { type MessageBus } from 'dbus-next';

/** What a service of the desktop may take to answer. A call never settles by itself once the bus is gone. */
const ANSWER_MS = 5000;

export interface BusCall {
  readonly destination: string;
  readonly path: string;
  readonly interface: string;
  readonly member: string;
  readonly signature?: string;
  readonly body?: readonly unknown[];
}

interface BusSignal {
  readonly sender: string;
  readonly path: string;
  readonly interface: string;
  readonly member: string;
  readonly body: readonly unknown[];
}

/** Which signals to ask the bus for: all the given values match. */
interface SignalRule {
  readonly sender: string;
  readonly interface: string;
  readonly member: string;
  readonly arg0?: string;
}

type BusFailure = 'no-bus' | 'timeout' | 'refused';

export class BusError extends Error {
  readonly reason: BusFailure;
  /** The bus's own name for the failure. */
  readonly errorName: string | null;

  constructor(reason: BusFailure, message: string, errorName: string | null = null) {
    super(message);
    this.name = 'BusError';
    this.reason = reason;
    this.errorName = errorName;
  }
}

/** A connection to one of the desktop's message buses (D-Bus). */
export interface Bus {
  /** Our own name on it: ":1.42". */
  readonly name: string;
  call(call: BusCall): Promise<readonly unknown[]>;
  listen(rule: SignalRule, listener: (signal: BusSignal) => void): Promise<void>;
  /** Called once, when the connection breaks or ends. */
  onEnd(listener: (error: Error | null) => void): void;
}

const BUSES = { session: dbus.sessionBus, system: dbus.systemBus };
const connections = new Map<keyof typeof BUSES, Promise<Bus>>();

/** The one connection to a bus; after it broke, the next caller gets a new one. */
export function messageBus(which: keyof typeof BUSES): Promise<Bus> {
  const known = connections.get(which);
  if (known) return known;
  const connection = connect(which);
  const forget = () => {
    if (connections.get(which) === connection) connections.delete(which);
  };
  connections.set(which, connection);
  connection.then((bus) => bus.onEnd(forget), forget);
  return connection;
}

async function connect(which: keyof typeof BUSES): Promise<Bus> {
  let bus: MessageBus;
  try {
    bus = BUSES[which]();
  } catch (error) {
    throw new BusError('no-bus', `no ${which} bus: ${(error as Error).message}`);
  }
  const endListeners = new Set<(error: Error | null) => void>();
  const end = (error: Error | null) => {
    for (const listener of endListeners) listener(error);
    endListeners.clear();
  };
  const connected = new Promise<void>((resolve, reject) => {
    bus.on('connect', resolve);
    bus.on('error', (error) => {
      reject(new BusError('no-bus', `no ${which} bus: ${error?.message ?? error}`));
      end(error);
    });
  });
  // The library's types leave the name out, and it tells of errors, but not of an ordinary end.
  const inside = bus as unknown as { name: string; _connection: { stream: Duplex & { unref?(): void } } };
  const { stream } = inside._connection;
  stream.once('end', () => end(null));
  try {
    await withinLimit(connected, `the ${which} bus`);
  } catch (error) {
    bus.disconnect();
    throw error instanceof BusError && error.reason === 'timeout' ? new BusError('no-bus', error.message) : error;
  }
  stream.unref?.();

  const call = async (message: BusCall) => {
    const { body = [], ...rest } = message;
    const answer = bus.call(new dbus.Message({ ...rest, body: [...body] })).catch((error) => {
      throw new BusError('refused', `${message.member}: ${error.message}`, error.type ?? null);
    });
    return (await withinLimit(answer, message.member))?.body ?? [];
  };
  return {
    name: inside.name,
    call,
    async listen(rule, listener) {
      bus.on('message', (message) => {
        const { interface: face, member, sender, path, body } = message;
        if (face !== rule.interface || member !== rule.member || (rule.arg0 && body[0] !== rule.arg0)) return;
        listener({ interface: face, member, sender, path, body });
      });
      await call({
        destination: 'org.freedesktop.DBus',
        path: '/org/freedesktop/DBus',
        interface: 'org.freedesktop.DBus',
        member: 'AddMatch',
        signature: 's',
        body: [matchRule(rule)],
      });
    },
    onEnd: (listener) => {
      endListeners.add(listener);
    },
  };
}

const matchRule = ({ arg0, ...rule }: SignalRule) =>
  Object.entries({ type: 'signal', ...rule, ...(arg0 && { arg0 }) })
    .map(([key, value]) => `${key}='${value}'`)
    .join(',');

function withinLimit<Value>(promise: Promise<Value>, what: string): Promise<Value> {
  let timer: NodeJS.Timeout;
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new BusError('timeout', `no answer: ${what}`)), ANSWER_MS);
  });
  return Promise.race([promise, limit]).finally(() => clearTimeout(timer));
}
