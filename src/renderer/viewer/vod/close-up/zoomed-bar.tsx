import './zoomed-bar.css';
import { type ComponentProps, type CSSProperties, useState } from 'react';
import { clamp } from '../../../../shared/clamp.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { closeUpMessages } from './close-up-messages.ts';
import { closeUpView, type View } from './close-up-view.ts';
import { VodCloseUp } from './vod-close-up.tsx';

interface ZoomedBarProps extends Omit<ComponentProps<typeof VodCloseUp>, 'onView'> {
  /** The stretch that the line has come to rest on. */
  onStretch: (from: number, to: number) => void;
  onWhole: () => void;
}

/** The timeline drawn near to one highlight, with the way back to the whole of it. */
export function ZoomedBar({ onStretch, onWhole, ...line }: ZoomedBarProps) {
  const t = useT();
  const { mark, duration } = line;
  const [view, setView] = useState<View>(() => closeUpView(mark));
  const share = (time: number) => `${(clamp(time, 0, duration) / Math.max(1, duration)) * 100}%`;
  const show = (next: View, isMoving: boolean) => {
    setView(next);
    if (!isMoving) onStretch(Math.max(0, next.from), Math.min(duration, next.to));
  };
  return (
    <div className="sv-zoomed" style={{ '--zoom-from': share((mark.start + mark.end) / 2) } as CSSProperties}>
      <button type="button" className="btn" title={t(closeUpMessages.wholeVodHint)} onClick={onWhole}>
        <Icon name="i-back" />
        {t(closeUpMessages.wholeVod)}
        <span aria-hidden="true">
          <i style={{ left: share(view.from), right: `calc(100% - ${share(view.to)})` }} />
        </span>
      </button>
      <VodCloseUp {...line} onView={show} />
    </div>
  );
}
