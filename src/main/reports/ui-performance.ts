/*
 * Measures what the screens cost in processor load, memory and stalls, and sends one
 * ui_performance event per screen and period. One timer samples the loads for the screen on show,
 * while countStalls adds the stalls that the page reports to the same entries. A slower timer
 * turns the entries into events and clears them, and stopUiPerformance does so a last time.
 */
import { freemem } from 'node:os';
import type { AppWindow } from '../../platform/app-window.ts';
import { type ProcessLoads, processMeter } from '../../platform/desktop/process-loads.ts';
import { type MeasuredScreen, measuredScreen } from '../../shared/reports/screens.ts';
import type { Stall } from '../../shared/reports/stall.ts';
import { devSetting } from '../dev-settings.ts';
import { reportingEnabled } from './reporting-enabled.ts';
import { toTenth } from './streamer-props.ts';
import { trackUsage } from './track-usage.ts';

const SAMPLE_MS = 10_000;
const REPORT_MS = 30 * 60_000;
/** A stall this long is seen as a freeze; those below the first go unnoticed. */
const HITCH_MS = 100;
const FREEZE_MS = 500;

/** What a screen has cost since the last report; processor loads are percentages times seconds. */
interface ScreenLoad {
  seconds: number;
  renderingSeconds: number;
  /**
   * Weighting by time keeps uneven samples fair: 25% for 10 s and 50% for 20 s make 1250, which
   * over 30 s averages 41.7%.
   */
  pageCpu: number;
  graphicsCpu: number;
  freeMin: number;
  pageMax: number;
  hitches: number;
  freezes: number;
  longestMs: number;
}

const screens = new Map<MeasuredScreen, ScreenLoad>();
let timers: NodeJS.Timeout[] = [];
/** Measured once for each report: the window may have moved to another display. */
let refreshHz: number | null = null;

function loadOf(screen: MeasuredScreen): ScreenLoad {
  const known = screens.get(screen);
  if (known) return known;
  const counts = { seconds: 0, renderingSeconds: 0, pageCpu: 0, graphicsCpu: 0, pageMax: 0 };
  // Infinity lets the first sample win the minimum. A screen that only had stalls keeps it, and
  // its report then leaves free memory out.
  const load = { ...counts, freeMin: Number.POSITIVE_INFINITY, hitches: 0, freezes: 0, longestMs: 0 };
  screens.set(screen, load);
  return load;
}

/** Measures what the screens cost for as long as the application runs. */
export async function startUiPerformance(window: AppWindow, isRendering: () => boolean) {
  if (!reportingEnabled()) return;
  const every = (setting: 'STROVIA_UI_SAMPLE_MS' | 'STROVIA_UI_REPORT_MS', usual: number, job: () => unknown) =>
    setInterval(job, Number(devSetting(setting) ?? usual)).unref();
  const measure = processMeter();
  await measure();
  let sampledAt = performance.now();
  const sample = async () => {
    // The time that really passed, since a timer may fire late.
    const seconds = (performance.now() - sampledAt) / 1000;
    sampledAt = performance.now();
    const loads = await measure();
    // The clock was already reset above, so time spent minimized is not added to the next sample.
    if (window.closed || window.place.state === 'minimized') return;
    countSample(measuredScreen(window.address), seconds, loads, isRendering());
    // A failed measurement leaves null, and the next sample tries again.
    refreshHz ??= await window.frameRate().catch(() => null);
  };
  timers = [every('STROVIA_UI_SAMPLE_MS', SAMPLE_MS, sample), every('STROVIA_UI_REPORT_MS', REPORT_MS, reportScreens)];
}

function countSample(screen: MeasuredScreen, seconds: number, { page, graphics }: ProcessLoads, isRendering: boolean) {
  const load = loadOf(screen);
  load.seconds += seconds;
  load.renderingSeconds += isRendering ? seconds : 0;
  load.pageCpu += page.cpuPercent * seconds;
  load.graphicsCpu += graphics.cpuPercent * seconds;
  load.freeMin = Math.min(load.freeMin, freemem());
  load.pageMax = Math.max(load.pageMax, page.memoryBytes);
}

export function countStalls(stalls: readonly Stall[]) {
  // No timers means no measuring, so there would be no report to carry the stalls.
  if (timers.length === 0) return;
  for (const { screen, ms } of stalls) {
    if (ms < HITCH_MS) continue;
    const load = loadOf(screen);
    load.hitches += 1;
    load.freezes += ms >= FREEZE_MS ? 1 : 0;
    load.longestMs = Math.max(load.longestMs, ms);
  }
}

function reportScreens() {
  for (const [screen, load] of screens) {
    // A screen with stalls but no samples has 0 seconds, and dividing by that would give NaN.
    const average = (cpu: number) => (load.seconds > 0 ? toTenth(cpu / load.seconds) : 0);
    trackUsage('ui_performance', {
      screen,
      seconds: Math.round(load.seconds),
      renderer_cpu: average(load.pageCpu),
      gpu_cpu: average(load.graphicsCpu),
      hitches: load.hitches,
      freezes: load.freezes,
      longest_ms: Math.round(load.longestMs),
      refresh_hz: refreshHz && Math.round(refreshHz),
      rendering_seconds: Math.round(load.renderingSeconds),
      ...(Number.isFinite(load.freeMin) ? { free_memory_min_mb: inMebibytes(load.freeMin) } : {}),
      ...(load.pageMax > 0 ? { window_memory_max_mb: inMebibytes(load.pageMax) } : {}),
    });
  }
  // The next period starts from nothing, and the refresh rate is measured anew.
  screens.clear();
  refreshHz = null;
}

const inMebibytes = (bytes: number) => Math.round(bytes / 2 ** 20);

/** Tells what was measured since the last report. */
export function stopUiPerformance() {
  // This makes a second stop harmless, and a stop without a start too.
  if (timers.length === 0) return;
  for (const timer of timers) clearInterval(timer);
  timers = [];
  reportScreens();
}
