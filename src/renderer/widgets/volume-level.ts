import { useSyncExternalStore } from 'react';
import { clamp } from '../../shared/clamp.ts';
import { signal } from '../stores/store.ts';
import { stepVolume } from './wheel-volume.ts';

const LEVEL_KEY = 'strovia.viewer.level';

let level: number | undefined;
const { tell, subscribe } = signal();
export const onLevel = subscribe;

const isLevel = (value: unknown): value is number => typeof value === 'number' && value >= 0 && value <= 1;

function stored(key: string): unknown {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null');
  } catch {
    return null;
  }
}

/** What earlier versions kept for each streamer and for recordings: the quietest that is not silent. */
function olderLevel(): number {
  const levels = [...Object.values(stored('strovia.viewer.volume') ?? {}), stored('strovia.viewer.vodVolume')];
  return Math.min(1, ...levels.filter(isLevel).filter(Boolean));
}

/** The one listening level of every player, 0 to 1. */
export function getLevel(): number {
  if (level === undefined) {
    const kept = stored(LEVEL_KEY);
    level = isLevel(kept) ? kept : olderLevel();
  }
  return level;
}

export function setLevel(next: number) {
  const clamped = clamp(next, 0, 1);
  if (clamped === getLevel()) return;
  level = clamped;
  try {
    localStorage.setItem(LEVEL_KEY, JSON.stringify(clamped));
  } catch {
    // It still holds for as long as the page lives.
  }
  tell();
}

export const stepLevel = (step: number) => setLevel(stepVolume(getLevel(), step));

export const useLevel = () => useSyncExternalStore(subscribe, getLevel);
