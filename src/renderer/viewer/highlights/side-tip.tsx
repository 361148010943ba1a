import './side-tip.css';
import { type ReactNode, useLayoutEffect, useRef } from 'react';

/** Whether a clamped text has more words than show. */
export const isCutOff = (words: HTMLElement) => words.scrollHeight > words.clientHeight + 1;

/** More about something in the list, beside it. */
export function SideTip({ anchor, children }: { anchor: HTMLElement; children: ReactNode }) {
  const tip = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    anchor.style.setProperty('anchor-name', '--sv-side-tip');
    tip.current?.showPopover();
    return () => {
      anchor.style.removeProperty('anchor-name');
    };
  }, [anchor]);
  return (
    <div ref={tip} popover="manual" role="tooltip" className="sv-side-tip" dir="auto">
      {children}
    </div>
  );
}
