import { join } from 'node:path';
import type { Encoder } from '../../shared/settings/choices.ts';
import { devSetting } from '../dev-settings.ts';
import type { ToolResult } from '../tools/run-tool.ts';
import { stallTimer } from '../tools/stall-timer.ts';
import { type EncodeProgress, progressReader, type RunShare, secondsRemaining } from './render-progress.ts';
import { runGraph } from './run-graph.ts';

const STALL_LIMIT_MS = Number(devSetting('STROVIA_RENDER_STALL_MS') ?? 300_000);

export interface PartResult extends ToolResult {
  /** FFmpeg was stopped because it did not get on. */
  stalled: boolean;
}

/** Runs FFmpeg for a part of the encode; a group's signal ends it together with others. */
export type RunPart = (args: readonly string[], share: RunShare, group?: AbortSignal) => Promise<PartResult>;

interface Running {
  /** The frames of the whole encode. */
  frames: number;
  encoder: Encoder;
  signal: AbortSignal;
  onProgress: (progress: EncodeProgress) => void;
}

export function partRunner({ frames, encoder, signal, onProgress }: Running, folder: string, cwd: string): RunPart {
  const started = performance.now();
  let runs = 0;
  return async (args, share, group) => {
    const stall = new AbortController();
    const timer = stallTimer(STALL_LIMIT_MS, () => {
      console.warn(`[render] ${encoder} hasn't moved for ${STALL_LIMIT_MS} ms; stopping it`);
      stall.abort();
    });
    const onStdout = progressReader(share, {
      onMoved: timer.moved,
      onProgress: (progress) => {
        const elapsed = performance.now() - started;
        onProgress({
          progress,
          fps: elapsed < 1000 ? null : Math.round((100 * progress * frames) / (elapsed / 1000)) / 100,
          remaining: secondsRemaining(progress, elapsed),
        });
      },
    });
    const signals = [signal, stall.signal, ...(group ? [group] : [])];
    try {
      const options = {
        background: true,
        timeoutMs: 0,
        signal: AbortSignal.any(signals),
        onStdout,
        cwd,
      };
      const result = await runGraph(args, join(folder, `filter-${runs++}.txt`), options);
      return { ...result, stalled: stall.signal.aborted };
    } finally {
      timer.stop();
    }
  };
}
