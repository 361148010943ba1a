import { type Activity, type DiscordConnection, DiscordError } from './discord-connection.ts';
import { ACTIVITY_PLAYING, ACTIVITY_WATCHING } from './presence-line.ts';

const RETRY_MS = 15_000;
/** How long an activity has to last before it is worth telling. */
const SETTLE_MS = 1000;
/** Discord takes no more than one in this time. */
const GAP_MS = 4000;

export interface PresenceClient {
  /** Shows this from now on, wherever Discord runs or comes to run; null shows nothing. */
  show(activity: Activity | null): void;
}

/** Keeps the profile at the wanted activity. `connect` answers null when Discord doesn't run. */
export function createPresenceClient(
  connect: () => Promise<DiscordConnection | null>,
  warn: (error: unknown) => void,
): PresenceClient {
  let wanted: Activity | null = null;
  let changedAt = 0;
  let connection: DiscordConnection | null = null;
  let isConnecting = false;
  let isSending = false;
  /** Older versions of Discord know no watching. */
  let refusesWatching = false;
  let lastSent = '';
  let sentAt = Number.NEGATIVE_INFINITY;
  /** The next send while connected, else the next attempt to connect. */
  let timer: NodeJS.Timeout | undefined;

  const plan = (job: () => unknown, wait: number) => {
    clearTimeout(timer);
    timer = setTimeout(() => {
      timer = undefined;
      job();
    }, wait).unref();
  };
  const unplan = () => {
    clearTimeout(timer);
    timer = undefined;
  };

  const open = async () => {
    if (isConnecting || connection) return;
    isConnecting = true;
    try {
      const opened = await connect();
      if (opened && wanted) use(opened);
      else opened?.close();
    } catch (error) {
      warn(error);
    }
    isConnecting = false;
    if (!connection) retry();
  };
  const retry = () => {
    if (wanted) plan(open, RETRY_MS);
  };
  const use = (opened: DiscordConnection) => {
    connection = opened;
    refusesWatching = false;
    lastSent = '';
    sentAt = Number.NEGATIVE_INFINITY;
    opened.closed.then(() => {
      if (connection !== opened) return;
      connection = null;
      unplan();
      retry();
    });
    send();
  };

  const toSend = () => wanted && (refusesWatching ? { ...wanted, type: ACTIVITY_PLAYING } : wanted);
  const isNew = (activity: Activity | null) => activity !== null && JSON.stringify(activity) !== lastSent;
  const planSend = () => {
    const now = performance.now();
    if (!isSending) plan(send, Math.max(0, changedAt + SETTLE_MS - now, sentAt + GAP_MS - now));
  };
  const send = async () => {
    const to = connection;
    const activity = toSend();
    if (!to || !activity || isSending || !isNew(activity)) return;
    isSending = true;
    lastSent = JSON.stringify(activity);
    try {
      await to.setActivity(activity);
    } catch (error) {
      const refused = activity.type === ACTIVITY_WATCHING && error instanceof DiscordError && error.code >= 1000;
      if (!refused) warn(error);
      else if (connection === to) {
        refusesWatching = true;
        const played = { ...activity, type: ACTIVITY_PLAYING };
        lastSent = JSON.stringify(played);
        await to.setActivity(played).catch(() => {});
      }
    }
    isSending = false;
    sentAt = performance.now();
    if (connection && isNew(toSend())) planSend();
  };

  const disconnect = async () => {
    const old = connection;
    connection = null;
    unplan();
    await old?.setActivity(null).catch(() => {});
    old?.close();
  };

  return {
    show: (activity) => {
      if (JSON.stringify(activity) === JSON.stringify(wanted)) return;
      wanted = activity;
      changedAt = performance.now();
      if (!activity) disconnect();
      else if (connection) planSend();
      else if (!timer) open();
    },
  };
}
