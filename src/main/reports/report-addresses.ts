import { buildSettings } from '../build-settings.ts';
import { ownServiceAddress } from '../core/service-address.ts';
import { devSetting } from '../dev-settings.ts';

/** Where reports go, the first address first. A source build's own account service takes them too. */

const relay = () => devSetting('STROVIA_RELAY') ?? buildSettings.relay ?? ownServiceAddress();

export function usageAddresses(): string[] {
  const host = devSetting('STROVIA_ANALYTICS_URL') ?? buildSettings.analyticsHost;
  return [...(relay() ? [`${relay()}/p/batch/`] : []), ...(host ? [`${host}/batch/`] : [])];
}

export function crashAddresses(): string[] {
  const project = devSetting('STROVIA_CRASH_DIRECT') ?? buildSettings.crashProject;
  return [...(relay() ? [`${relay()}/s`] : []), ...(project ? [crashEnvelopeUrl(project)] : [])];
}

/** The service's own address for a project, which is written https://<key>@<host>/<project>. */
function crashEnvelopeUrl(project: string): string {
  const { protocol, host, pathname, username } = new URL(project);
  return `${protocol}//${host}/api${pathname}/envelope/?sentry_key=${username}&sentry_version=7`;
}
