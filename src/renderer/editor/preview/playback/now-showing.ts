import type { Project } from '../../../../shared/project/document.ts';
import { type JoinWindow, previewJoins } from '../../../../shared/project/transition-windows.ts';
import { signal } from '../../../stores/store.ts';
import type { EditorStore } from '../../controller/editor-store.ts';
import { type JoinMemory, NO_MEMORY, rememberedAt, type Staging, stagingAt } from './staging.ts';

/** What the frame shows of the main track just now. */
export interface NowShowing {
  now(): Staging;
  /** Tells of changes that the Editor does not tell of. */
  subscribe(listener: () => void): () => void;
  remember(change: Partial<JoinMemory>): void;
  /** A join's copy has a frame to show, or has it no more. */
  copyIsReady(key: string, isReady: boolean): void;
}

export function nowShowing({ now }: Pick<EditorStore, 'now'>): NowShowing {
  const { tell, subscribe } = signal();
  let memory: JoinMemory = NO_MEMORY;
  let windows: { of: Project; joins: JoinWindow[] } | undefined;
  let latest: { project: Project; time: number; memory: JoinMemory; staging: Staging } | undefined;

  function remember(change: Partial<JoinMemory>) {
    memory = { ...memory, ...change };
    tell();
  }

  return {
    now: () => {
      const { project, time } = now();
      if (!project) throw new Error('No project is open');
      if (windows?.of !== project) windows = { of: project, joins: previewJoins(project) };
      memory = rememberedAt(memory, windows.joins, time);
      if (latest?.project !== project || latest.time !== time || latest.memory !== memory) {
        latest = { project, time, memory, staging: stagingAt(project, windows.joins, time, memory) };
      }
      return latest.staging;
    },
    subscribe,
    remember,
    copyIsReady: (key, isReady) => {
      const others = memory.ready.filter((other) => other !== key);
      remember({ ready: isReady ? [...others, key] : others });
    },
  };
}
