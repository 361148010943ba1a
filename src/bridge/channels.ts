import type { ChannelNames, SignatureOf, ValueOf } from './channel.ts';
import { accountEvents, accountRequests } from './channels/accounts.ts';
import { applicationEvents, applicationRequests } from './channels/application.ts';
import { captionEvents, captionRequests, captionStyleRequests } from './channels/captions.ts';
import { clipEvents, clipRequests } from './channels/clips.ts';
import { facecamRequests } from './channels/facecams.ts';
import { feedbackRequests } from './channels/feedback.ts';
import { fontRequests } from './channels/fonts.ts';
import { highlightEvents, highlightRequests } from './channels/highlights.ts';
import { linkEvents, linkRequests } from './channels/links.ts';
import { liveEvents, liveRequests } from './channels/live.ts';
import { mediaRequests } from './channels/media.ts';
import { postRequests } from './channels/posts.ts';
import { presenceRequests } from './channels/presence.ts';
import { projectEvents, projectRequests } from './channels/projects.ts';
import { previewCopyRequests, renderEvents, renderRequests } from './channels/render.ts';
import { reportRequests } from './channels/reports.ts';
import { signInEvents, signInRequests } from './channels/sign-in.ts';
import { syncEvents, syncRequests } from './channels/sync.ts';
import { templateRequests } from './channels/templates.ts';
import { toolEvents, toolRequests } from './channels/tools.ts';
import { updateEvents, updateRequests } from './channels/updates.ts';
import { vodRequests } from './channels/vods.ts';

/** Everything that the page may ask of the main process: a table for each folder of `src/main`. */
export const requests = {
  ...accountRequests,
  ...applicationRequests,
  ...captionRequests,
  ...captionStyleRequests,
  ...clipRequests,
  ...facecamRequests,
  ...feedbackRequests,
  ...fontRequests,
  ...highlightRequests,
  ...linkRequests,
  ...liveRequests,
  ...mediaRequests,
  ...postRequests,
  ...presenceRequests,
  ...projectRequests,
  ...renderRequests,
  ...previewCopyRequests,
  ...reportRequests,
  ...signInRequests,
  ...syncRequests,
  ...templateRequests,
  ...toolRequests,
  ...updateRequests,
  ...vodRequests,
};

/** What the main process tells the page. Most go to every window; comments name the others. */
export const events = {
  ...accountEvents,
  ...applicationEvents,
  ...captionEvents,
  ...clipEvents,
  ...highlightEvents,
  ...linkEvents,
  ...liveEvents,
  ...projectEvents,
  ...renderEvents,
  ...signInEvents,
  ...syncEvents,
  ...toolEvents,
  ...updateEvents,
};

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
