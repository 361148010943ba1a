import { buildSettings } from '../build-settings.ts';
import { devSetting } from '../dev-settings.ts';

const relay = () => devSetting('STROVIA_RELAY') ?? buildSettings.relay;

/** Where usage events go: the first address that takes them. A build that knows none keeps them to itself. */
export function usageAddresses(): string[] {
  const host = devSetting('STROVIA_ANALYTICS_URL') ?? buildSettings.analyticsHost;
  const relayed = relay();
  return [...(relayed ? [`${relayed}/p/batch/`] : []), ...(host ? [`${host}/batch/`] : [])];
}
