import './moving.css';
import { clamp } from '../../../shared/clamp.ts';
import { type Store, useStore } from '../../stores/store.ts';
import type { ProgressRun } from '../drawing/paint.ts';
import type { PhoneModel } from '../geometry/phones.ts';
import { placeOnPhone } from './place-on-phone.ts';

interface ProgressLayerProps {
  phone: PhoneModel;
  run: ProgressRun;
  /** Changes with every picture of the video. */
  played: Pick<Store<number>, 'current' | 'subscribe'>;
}

/** How much of the video has played, over the track that the phone's drawing has. */
export function ProgressLayer({ phone, run, played }: ProgressLayerProps) {
  const share = clamp(useStore(played), 0, 1);
  const box = placeOnPhone(run, phone);
  return (
    <>
      <div className="app-progress" style={{ ...box, scale: `${share} 1` }} />
      {run.knob > 0 && (
        <div className="app-progress-knob" style={{ ...box, translate: `${share * 100}%` }}>
          <i style={{ width: `${(run.knob / run.w) * 100}%` }} />
        </div>
      )}
    </>
  );
}
