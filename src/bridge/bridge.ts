import type { PageLink } from '../platform/page/link.ts';
import type { ChannelNames } from './channel.ts';
import type { EventKey, EventValue, events, RequestKey, Signature } from './channels.ts';

type MethodOf<Key extends RequestKey> = Key extends 'previewCopy' ? 'makePreviewCopy' : Key;
type Asked<Call extends (...args: never[]) => unknown> = (...args: Parameters<Call>) => Promise<ReturnType<Call>>;
type Unsubscribe = () => void;

/** The page's one way to the main process: a method for each request, and one to subscribe to each event. */
export type Bridge = { readonly [Key in RequestKey as MethodOf<Key>]: Asked<Signature<Key>> } & {
  readonly [Key in EventKey as (typeof events)[Key]['method']]: (
    listener: (value: EventValue<Key>) => void,
  ) => Unsubscribe;
} & {
  /** The path of a dropped or pasted file; empty for one that is not on disk. */
  readonly pathForFile: (file: File) => Promise<string>;
};

export function createBridge(link: PageLink, names: ChannelNames): Bridge {
  const listen = fanOut(link.listen);
  const methods: Record<string, unknown> = { pathForFile: link.pathForFile };
  for (const [method, channel] of Object.entries(names.requests)) {
    methods[method] = (...args: unknown[]) => link.request(channel, args);
  }
  for (const [method, channel] of Object.entries(names.events)) {
    methods[method] = (listener: (value: unknown) => void) => listen(channel, listener);
  }
  const bridge = methods as Bridge;
  return Object.freeze({
    ...bridge,
    captureVod: (vodId, end, seconds, highlight = null) => bridge.captureVod(vodId, end, seconds, highlight),
  } satisfies Bridge);
}

/** Lets any number of listeners share the one that the platform attaches to a channel. */
export function fanOut(attach: PageLink['listen']) {
  const channels = new Map<string, Set<{ call: (value: unknown) => void }>>();
  return (channel: string, call: (value: unknown) => void): Unsubscribe => {
    const listeners = channels.get(channel) ?? new Set();
    if (!channels.has(channel)) {
      channels.set(channel, listeners);
      attach(channel, (value) => {
        // A copy: whoever subscribes or leaves meanwhile changes the next delivery only.
        for (const listener of [...listeners]) {
          try {
            listener.call(value);
          } catch (error) {
            reportError(error);
          }
        }
      });
    }
    const entry = { call };
    listeners.add(entry);
    return () => listeners.delete(entry);
  };
}
