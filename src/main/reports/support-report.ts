import type { MachineInfo } from '../../shared/system/machine-info.ts';
import type { SupportReport } from '../../shared/system/support-report.ts';
import { buildSettings } from '../build-settings.ts';
import { getSystemInfo } from '../core/machine-info.ts';
import { activityLog } from './activity-log.ts';
import { crashEvent } from './crash-event.ts';
import { sendCrashEvent } from './crash-transport.ts';
import { readInstallId } from './install-id.ts';

/** The last report, with the activity that it carries. */
let last: { activity: readonly string[]; readonly report: Promise<SupportReport> } | null = null;

/** Sends what helps to help this user. As long as nothing new has happened, the last report's code stands. */
export async function sendSupportReport(): Promise<SupportReport> {
  if (last?.activity === activityLog()) return last.report;
  const made = {
    activity: activityLog(),
    report: makeSupportReport((activity) => {
      made.activity = activity;
    }),
  };
  last = made;
  try {
    return await made.report;
  } catch (error) {
    if (last === made) last = null;
    throw error;
  }
}

/** Sent whatever the settings say, since the user asks for it. Fails when nobody takes it: its code would lead nowhere. */
async function makeSupportReport(carries: (activity: readonly string[]) => void): Promise<SupportReport> {
  const { defaultOutputFolder: _, ...machine } = await getSystemInfo();
  const activity = activityLog();
  carries(activity);
  const summary = summaryOf(machine);
  const event = crashEvent('node', {
    level: 'info',
    message: 'Support report',
    tags: { kind: 'support-report' },
    extra: { summary, machine, activity },
  });
  if (!(await sendCrashEvent(event))) throw new Error('The support report could not be sent');
  return { code: `SV-${event.event_id.slice(-6).toUpperCase()}`, summary };
}

function summaryOf({ osName, cpuThreads, totalMemoryBytes, gpuVendors }: Omit<MachineInfo, 'defaultOutputFolder'>) {
  const memory = `${Math.round(totalMemoryBytes / 2 ** 30)} GB RAM`;
  return [
    `Strovia ${buildSettings.version}+${buildSettings.commit}`,
    [osName, `${cpuThreads} threads`, memory, gpuVendors.join('+') || 'no GPU found'].join(' · '),
    `install ${readInstallId()}`,
  ].join('\n');
}
