import type { Clip } from '../project/clip.ts';
import { sourceAt } from '../project/time.ts';
import type { JoinWindow } from '../project/transition-windows.ts';
import { decimal } from './numbers.ts';
import { MIN_GAP } from './segments.ts';
import { AUDIO_FORMAT } from './sound-filters.ts';

/**
 * Through a transition the outgoing sound falls along a cosine and the incoming one rises along a sine, which keeps
 * them equally loud together. A clip's own sound makes the half of its curve on its side of the cut. What its source
 * has beyond the cut is borrowed for the other half, and plays beside the main track.
 */

/** How loud a side is, by the samples since the start of its sound, which stands at a time of the timeline. */
function curve(shape: 'sin' | 'cos', { from, to }: JoinWindow, start: number): string {
  return `${shape}(PI/2*(n/s+${decimal(start - from, 4)})/${decimal(to - from, 4)})`;
}

function gainFilters(gain: string): string[] {
  return [`aeval=exprs=val(0)*${gain}|val(1)*${gain}:c=same`, AUDIO_FORMAT];
}

/** Fades a clip's own sound through the transitions at its ends. */
export function ownSoundFades(windows: readonly JoinWindow[], clip: Clip): string[] {
  const gains = windows.flatMap((window) => {
    const at = (time: number) => decimal(time - clip.start, 4);
    if (window.a.id === clip.id) return `if(lt(n/s\\,${at(window.from)})\\,1\\,${curve('cos', window, clip.start)})`;
    if (window.b.id === clip.id) return `if(lt(n/s\\,${at(window.to)})\\,${curve('sin', window, clip.start)}\\,1)`;
    return [];
  });
  return gains.length > 0 ? gainFilters(gains.join('*')) : [];
}

/** A stretch of a clip's source from beyond the cut, heard while the other clip has the main track. */
interface BorrowedSound {
  clip: Clip;
  start: number;
  duration: number;
  /** Source time of its first sample. */
  in: number;
  fades: string[];
}

export function transitionSounds(windows: readonly JoinWindow[]): BorrowedSound[] {
  return windows.flatMap((window): BorrowedSound[] => {
    const { a, b, from, cut, to } = window;
    const tail = {
      clip: a,
      start: cut,
      duration: to - cut,
      in: sourceAt(a, cut),
      fades: gainFilters(curve('cos', window, cut)),
    };
    // The source may begin too late to fill its half.
    const wanted = sourceAt(b, from);
    const start = from + Math.max(0, -wanted) / b.speed;
    const head = {
      clip: b,
      start,
      duration: cut - start,
      in: Math.max(0, wanted),
      fades: gainFilters(curve('sin', window, start)),
    };
    return [tail, head].filter(({ duration }) => duration > MIN_GAP);
  });
}
