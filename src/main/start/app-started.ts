import { cpus } from 'node:os';
import { reducedMotionWanted } from '../../platform/desktop/reduced-motion.ts';
import { smartAppControlState } from '../chores/app-control.ts';
import { getSystemInfo } from '../core/machine-info.ts';
import { lastExit } from '../core/run-marker.ts';
import { trackUsage } from '../reports/track-usage.ts';

/** On what kind of machine Strovia runs, and how the run before this one ended. */
export async function reportAppStarted() {
  const [machine, reducedMotion, appControl] = await Promise.all([
    getSystemInfo(),
    reducedMotionWanted(),
    smartAppControlState(),
  ]);
  trackUsage('app_started', {
    osName: machine.osName,
    cpuThreads: machine.cpuThreads,
    totalMemoryBytes: machine.totalMemoryBytes,
    cpuModel: cpus()[0]?.model.trim() || 'unknown',
    lastExit: lastExit(),
    gpuVendors: machine.gpuVendors.join('+') || 'none',
    avx2: machine.avx2,
    reducedMotion,
    ...(process.platform === 'win32' ? { smartAppControl: appControl ?? 'unknown' } : {}),
  });
}
