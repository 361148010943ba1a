import { WEEK_SECONDS } from '../../shared/reports/report-fields.ts';
import { accountsNow } from '../accounts/accounts-store.ts';

/** A streamer as events name them; null when the user has removed them since. */
export function streamerProps(streamerId: string) {
  const streamer = accountsNow().streamers.find(({ id }) => id === streamerId);
  if (!streamer) return null;
  return { site: streamer.platform, channel: `${streamer.platform}/${streamer.channel}` };
}

export const wholeSeconds = (ms: number) => Math.min(Math.round(ms / 1000), WEEK_SECONDS);

export const toTenth = (value: number) => Math.round(value * 10) / 10;
