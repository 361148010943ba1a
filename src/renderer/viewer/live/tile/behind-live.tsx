/*
 * Asks the player for its latency once a second and shows the figure with one decimal, or nothing
 * while there is none.
 */
import { useEffect, useState } from 'react';
import { useT } from '../../../words/use-t.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { tileMessages } from './tile-messages.ts';

const EVERY_MS = 1000;

/** How far a stream plays behind its newest segment. */
export function BehindLive({ stream }: { stream: LiveStream }) {
  const t = useT();
  const [seconds, setSeconds] = useState<number>();
  useEffect(() => {
    // Without a player this gives undefined, which hides the figure until a later look finds one.
    const look = () => setSeconds(stream.picture.player()?.latency());
    look();
    const timer = setInterval(look, EVERY_MS);
    return () => clearInterval(timer);
  }, [stream]);
  if (seconds === undefined) return null;
  const shown = new Intl.NumberFormat(t.language, { minimumFractionDigits: 1, maximumFractionDigits: 1 });
  // A latency just below zero, such as -0.3, shows as 0.0.
  return (
    <span className="sv-behind" title={t(tileMessages.behindLive)}>
      {t(tileMessages.latency, { seconds: shown.format(Math.max(0, seconds)) })}
    </span>
  );
}
