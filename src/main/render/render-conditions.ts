import { cpus, freemem } from 'node:os';
import { cpuSpeedLimit, onBattery } from '../../platform/desktop/power-events.ts';
import { cpuBusyShare } from './encoder-choice.ts';

const SAMPLE_EVERY_MS = 5000;

export interface ConditionsWatch {
  /** What usage events tell of the machine so far. */
  props(): Record<string, number | boolean>;
  stop(): void;
}

/** Watches how busy the machine is while a render runs. */
export function watchRenderConditions(): ConditionsWatch {
  let seconds = 0;
  let cpuSeconds = 0;
  let leastFree = freemem();
  let wasOnBattery = false;
  let slowest: number | null = null;
  let last = { at: performance.now(), cores: cpus() };

  const lookAtPower = () => {
    Promise.all([onBattery(), cpuSpeedLimit()]).then(
      ([isOn, limit]) => {
        wasOnBattery ||= isOn;
        if (limit !== null) slowest = Math.min(slowest ?? limit, limit);
      },
      () => {},
    );
  };
  const sample = () => {
    const next = { at: performance.now(), cores: cpus() };
    const passed = (next.at - last.at) / 1000;
    seconds += passed;
    cpuSeconds += Math.min(1, Math.max(0, cpuBusyShare(last.cores, next.cores))) * passed;
    leastFree = Math.min(leastFree, freemem());
    last = next;
  };
  lookAtPower();
  const timer = setInterval(() => {
    sample();
    lookAtPower();
  }, SAMPLE_EVERY_MS);
  timer.unref();

  return {
    props: () => ({
      ...(seconds > 0 ? { cpuPercent: Math.round((cpuSeconds / seconds) * 100) } : {}),
      freeMemoryMinMB: Math.round(leastFree / 2 ** 20),
      onBattery: wasOnBattery,
      ...(slowest === null ? {} : { speedLimitMin: slowest }),
    }),
    stop: () => {
      clearInterval(timer);
      sample();
    },
  };
}
