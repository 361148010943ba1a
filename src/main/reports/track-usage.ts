import { reportingEnabled, userAllows } from './reporting-enabled.ts';
import { sendUsageBatch, type UsageEvent } from './usage-batch.ts';
import type { UsageProps } from './usage-props.ts';

const BATCH_MAX = 10;
const BATCH_DELAY = 5000;

let pending: UsageEvent[] = [];
let timer: NodeJS.Timeout | undefined;
let sessionId: string | null = null;
const usedKeys = new Set<string>();

const usageAllowed = () => reportingEnabled() && userAllows('analytics');

/** Tells what happened, under a name in snake_case. Never fails and never waits. */
export function trackUsage(name: string, props: UsageProps = {}) {
  if (!usageAllowed()) return;
  pending.push({ name, props: sessionId ? { ...props, $session_id: sessionId } : props, at: Date.now() });
  clearTimeout(timer);
  if (pending.length >= BATCH_MAX) void flushUsage();
  else timer = setTimeout(flushUsage, BATCH_DELAY).unref();
}

/** Only the first event of a key is sent in a run: "project_save_failed disk-full". */
export function trackUsageOnce(key: string, name: string, props: UsageProps = {}) {
  if (usedKeys.has(key)) return;
  usedKeys.add(key);
  trackUsage(name, props);
}

let sent = Promise.resolve();

/** Sends what waits, unless the user has switched usage events off meanwhile. Settles when no batch is under way. */
export function flushUsage(): Promise<void> {
  clearTimeout(timer);
  const events = pending;
  pending = [];
  const before = sent;
  if (events.length > 0 && usageAllowed()) sent = sendUsageBatch(events).then(() => before);
  return sent;
}

/** The page's session recording, to which all later events belong. */
export const setUsageSessionId = (id: string) => {
  sessionId = id;
};
