import { memo, type PointerEvent } from 'react';
import { formatClock } from '../../../frame/display-formats.ts';
import { useT } from '../../../words/use-t.ts';
import { rulerStep } from '../../controller/timeline-view.ts';
import { timelineMessages } from '../timeline-messages.ts';

interface RulerProps {
  zoom: number;
  /** The seconds of the whole axis. */
  span: number;
  /** Ticks outside of these pixels are not drawn. */
  from: number;
  to: number;
  onPress: (event: PointerEvent<HTMLElement>) => void;
  onFit: () => void;
}

export const Ruler = memo(function Ruler({ zoom, span, from, to, onPress, onFit }: RulerProps) {
  const t = useT();
  const step = rulerStep(zoom);
  const first = Math.max(0, Math.floor(from / zoom / step));
  const last = Math.floor(Math.min(span, to / zoom) / step);
  const ticks = Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => (first + index) * step);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keys move the playhead and fit the timeline through commands
    <div className="sv-ruler" title={t(timelineMessages.scrubHint)} onPointerDown={onPress} onDoubleClick={onFit}>
      {ticks.map((time) => (
        <span key={time} style={{ left: Math.round(time * zoom) }}>
          {formatClock(time)}
        </span>
      ))}
    </div>
  );
});
