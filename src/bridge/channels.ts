import type { ChannelNames, SignatureOf, ValueOf } from './channel.ts';
import { accountRequests } from './channels/account.ts';
import { applicationRequests } from './channels/application.ts';
import { editingRequests } from './channels/editing.ts';
import { events } from './channels/events.ts';
import { mediaRequests } from './channels/media.ts';
import { streamRequests } from './channels/streams.ts';

/** Everything that passes between the page and the main process. */
export const requests = {
  ...applicationRequests,
  ...editingRequests,
  ...streamRequests,
  ...mediaRequests,
  ...accountRequests,
};
export { events };

export type RequestKey = keyof typeof requests;
export type EventKey = keyof typeof events;
export type EventValue<Key extends EventKey> = ValueOf<(typeof events)[Key]>;
/** The parameters and the answer of a request. */
export type Signature<Key extends RequestKey> = SignatureOf<(typeof requests)[Key]>;

/** What the page's side of the bridge is made from. */
export const channelNames = (): ChannelNames => ({
  requests: Object.fromEntries(
    Object.entries(requests).map(([key, { channel }]) => [key === 'previewCopy' ? 'makePreviewCopy' : key, channel]),
  ),
  events: Object.fromEntries(Object.values(events).map(({ method, channel }) => [method, channel])),
});
