const MANY = 0.1;
const FEW = 0.02;
const CALM_MS = 60_000;

/** How the computer has kept up with drawing the pictures. */
export interface Drops {
  /** Checks in a row with many dropped frames. */
  readonly bad: number;
  readonly calmSince: number | null;
  /** How long it has to be calm before more is tried. */
  readonly patience: number;
  readonly lastRaised: boolean;
}
export const NO_DROPS: Drops = { bad: 0, calmSince: null, patience: CALM_MS, lastRaised: false };

/** Takes in the share of frames that one more check found dropped: -1 asks for smaller pictures, 1 for larger ones. */
export function watchDrops(drops: Drops, share: number, now: number): { drops: Drops; step: -1 | 0 | 1 } {
  if (share > MANY) {
    if (drops.bad === 0) return { drops: { ...drops, bad: 1, calmSince: null }, step: 0 };
    const patience = drops.lastRaised ? drops.patience * 2 : CALM_MS;
    return { drops: { bad: 0, calmSince: null, patience, lastRaised: false }, step: -1 };
  }
  if (share >= FEW) return { drops: { ...drops, bad: 0, calmSince: null }, step: 0 };
  const calmSince = drops.calmSince ?? now;
  if (now - calmSince < drops.patience) return { drops: { ...drops, bad: 0, calmSince }, step: 0 };
  return { drops: { ...drops, bad: 0, calmSince: now, lastRaised: true }, step: 1 };
}
