import { useEffect, useState } from 'react';

/** The time, as often as given. All clocks of one pace tick together, so that what they tell agrees. */
export function useClock(ms: number): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const tick = () => {
      setNow(Date.now());
      timer = setTimeout(tick, ms - (Date.now() % ms));
    };
    tick();
    return () => clearTimeout(timer);
  }, [ms]);
  return now;
}
