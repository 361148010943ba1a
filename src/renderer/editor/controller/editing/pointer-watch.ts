/** Whether a pointer is held, and whether what it was doing has been undone meanwhile. */
export interface PointerWatch {
  readonly held: () => boolean;
  /** The gesture was undone: whatever it still sends, its last step included, counts for nothing. */
  readonly undone: () => boolean;
  /** To be called by an undo or a redo. */
  readonly endGesture: () => void;
  /** Settles when no pointer is held; answers whether one was. */
  readonly whenReleased: () => Promise<boolean>;
  /** Listens before any panel does, which so learns of a release only when the watch has. Answers how to stop. */
  readonly listen: () => () => void;
}

export function pointerWatch(): PointerWatch {
  let held = false;
  let undone = false;
  const waiting: (() => void)[] = [];
  const press = () => {
    held = true;
    undone = false;
  };
  const release = () => {
    held = false;
    // The gesture's own release comes first, and must not bring back what was undone.
    setTimeout(() => {
      if (held) return;
      undone = false;
      for (const go of waiting.splice(0)) go();
    });
  };
  return {
    held: () => held,
    undone: () => undone,
    endGesture: () => {
      undone = held;
    },
    whenReleased: async () => {
      if (!held) return false;
      await new Promise<void>((go) => waiting.push(go));
      return true;
    },
    listen: () => {
      const listening = new AbortController();
      const options = { capture: true, signal: listening.signal };
      addEventListener('pointerdown', press, options);
      addEventListener('pointerup', release, options);
      addEventListener('pointercancel', release, options);
      return () => listening.abort();
    },
  };
}
