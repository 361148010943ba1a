import type { CpuInfo } from 'node:os';
import { type EncoderMeasurements, rankByRealSpeed, rankEncoders } from '../../shared/render/encoder-ranking.ts';
import type { Encoder } from '../../shared/settings/choices.ts';

/** Above this share of the processor's time, renders are left to the graphics card where that can be. */
export const CPU_BUSY_LIMIT = 0.7;

interface Situation {
  choice: Encoder | 'auto';
  measurements: EncoderMeasurements | undefined;
  cpuBusy: boolean;
}

export function chooseEncoder({ choice, measurements, cpuBusy }: Situation): Encoder {
  if (choice !== 'auto') return choice;
  const ranked = rankEncoders(measurements?.results ?? {});
  const used = rankByRealSpeed(ranked, measurements?.real);
  const untried = ranked.find((encoder) => !used.some((each) => each.encoder === encoder));
  const [best] = used;
  // One that is slower than the video plays gives way to whatever was not tried yet.
  const pick = best && !(best.speed > 1 && untried) ? best.encoder : (untried ?? ranked[0] ?? 'libx264');
  if (!cpuBusy || pick !== 'libx264') return pick;
  // Quick Sync shares its chip with the processor.
  return ranked.find((encoder) => encoder !== 'libx264' && encoder !== 'h264_qsv') ?? 'libx264';
}

type CoreTimes = Pick<CpuInfo, 'times'>;

/** The share of all cores' time that was not idle between two readings. */
export function cpuBusyShare(before: readonly CoreTimes[], after: readonly CoreTimes[]): number {
  const total = ({ times }: CoreTimes) => times.user + times.nice + times.sys + times.idle + times.irq;
  let passed = 0;
  let idle = 0;
  for (const [index, core] of after.entries()) {
    const old = before[index];
    if (!old) continue;
    passed += total(core) - total(old);
    idle += core.times.idle - old.times.idle;
  }
  return passed > 0 ? (passed - idle) / passed : 0;
}
