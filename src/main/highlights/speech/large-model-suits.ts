import { accurateTooSlow } from '../../../shared/captions/model-choice.ts';
import { bestGraphicsKind, type GraphicsKind, gpuDeviceNames } from '../../../shared/system/machine-info.ts';
import { captionsMachine, captionsOnCard, cardStopped } from '../../captions/models/graphics-card.ts';
import { trustedRates } from '../../captions/models/rates.ts';

interface CardFacts {
  readonly machine: GraphicsKind | 'none';
  /** "failed": speech could not be heard on it in this run. */
  readonly card: 'on' | 'off' | 'failed';
  readonly rates: Parameters<typeof accurateTooSlow>[0];
}

/** Whether a whole VOD can be heard with the large model, and why. The reasons are for the log. */
export function largeModelSuits({ machine, card, rates }: CardFacts): { large: boolean; why: string } {
  const no = (why: string) => ({ large: false, why });
  if (machine === 'none') return no('no graphics listed');
  if (machine === 'built-in') return no('built-in graphics only, no card');
  if (card === 'failed') return no('whisper failed on the card this session (until Strovia restarts)');
  if (card === 'off') return no('captions on the graphics card switched off');
  if (accurateTooSlow(rates)) return no('Accurate measured too slow on this card');
  return { large: true, why: machine === 'apple-silicon' ? 'Apple silicon' : 'a graphics card' };
}

let lastWhy = '';

export function largeModelSuitsHere(): boolean {
  const machine = captionsMachine();
  const { large, why } = largeModelSuits({
    machine: machine ? bestGraphicsKind(machine) : 'none',
    card: cardStopped() ? 'failed' : captionsOnCard() ? 'on' : 'off',
    rates: trustedRates(true),
  });
  if (why !== lastWhy) {
    lastWhy = why;
    const what = large ? 'can be heard here with the big model' : 'claims "small" here, for a helper if one is free';
    const devices = gpuDeviceNames(machine?.gpuDevices ?? []).join(', ') || 'no GPUs';
    console.log(`[highlights] Deep search ${what}: ${why} (${devices})`);
  }
  return large;
}
