import { buildSettings } from '../build-settings.ts';
import { readInstallId } from './install-id.ts';
import { usageAddresses } from './report-addresses.ts';
import type { UsageProps } from './usage-props.ts';

export interface UsageEvent {
  readonly name: string;
  readonly props: UsageProps;
  readonly at: number;
}

const REQUEST_LIMIT = 10_000;

let context: UsageProps | null = null;

/** The same in every event of a run. */
function usageContext() {
  context ??= {
    $lib: 'strovia',
    distinct_id: readInstallId(),
    app_version: buildSettings.version,
    app_commit: buildSettings.commit,
    platform: process.platform,
  };
  return context;
}

const batchBody = (events: readonly UsageEvent[]) =>
  JSON.stringify({
    api_key: buildSettings.analyticsKey,
    sent_at: new Date().toISOString(),
    batch: events.map(({ name, props, at }) => ({
      event: name,
      properties: { ...props, ...usageContext() },
      timestamp: new Date(at).toISOString(),
    })),
  });

/** Never fails: what no address takes is lost. */
export async function sendUsageBatch(events: readonly UsageEvent[]) {
  const body = batchBody(events);
  for (const address of usageAddresses()) if (await takes(address, body)) return;
}

async function takes(address: string, body: string): Promise<boolean> {
  try {
    const headers = { 'content-type': 'application/json' };
    const signal = AbortSignal.timeout(REQUEST_LIMIT);
    const answer = await fetch(address, { method: 'POST', headers, body, signal });
    await answer.body?.cancel();
    return answer.ok;
  } catch {
    return false;
  }
}
