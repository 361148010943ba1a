/*
 * Keeps the wall clock and the battery in React state while active and merges them into one status
 * object. Each half has its own effect keyed on isActive. Turning inactive clears the timer and
 * aborts the battery listeners, and the last values stay in state until the next activation reads
 * afresh.
 */
import { useEffect, useState } from 'react';
import { batteryPercent, phoneClock } from './computer-status.ts';
import type { ComputerStatus } from './scene.ts';

const MINUTE = 60_000;

/** Of the browser, which not every system has an answer from. */
interface Battery extends EventTarget {
  readonly level: number;
  readonly charging: boolean;
}
const batteryOfSystem = (): Promise<Battery> | undefined =>
  (navigator as { getBattery?: () => Promise<Battery> }).getBattery?.();

/** This computer's time and battery; they stand still while nobody looks. */
export function useComputerStatus(isActive: boolean): ComputerStatus {
  return { clock: useClock(isActive), ...useBattery(isActive) };
}

function useClock(isActive: boolean): string {
  const [clock, setClock] = useState(() => phoneClock(new Date()));
  useEffect(() => {
    if (!isActive) return;
    let next = 0;
    const read = () => {
      setClock(phoneClock(new Date()));
      // Waits out the rest of the current minute, so the text turns with the minute: at 45 s past,
      // the next read comes after 15 s.
      next = window.setTimeout(read, MINUTE - (Date.now() % MINUTE));
    };
    read();
    return () => clearTimeout(next);
  }, [isActive]);
  return clock;
}

function useBattery(isActive: boolean) {
  const [state, setState] = useState({ battery: 100, charging: false });
  useEffect(() => {
    if (!isActive) return;
    const stop = new AbortController();
    batteryOfSystem()?.then(
      (battery) => {
        const read = () => setState({ battery: batteryPercent(battery.level), charging: battery.charging });
        // The promise can settle after the cleanup has run, and a late answer must not set state.
        if (stop.signal.aborted) return;
        read();
        for (const change of ['levelchange', 'chargingchange']) {
          battery.addEventListener(change, read, { signal: stop.signal });
        }
      },
      () => {},
    );
    return () => stop.abort();
  }, [isActive]);
  return state;
}
