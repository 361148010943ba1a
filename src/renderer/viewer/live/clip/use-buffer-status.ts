import { useEffect, useState } from 'react';
import type { BufferStatus } from '../../../../shared/live/buffer-status.ts';
import { useStore } from '../../../stores/store.ts';
import { closeLetGo, openStreams } from '../streams/open-streams.ts';

const STATUS_MS = 1000;

/** How far each open stream is recorded, asked every second. Whatever is asked about is kept recording. */
export function useBufferStatus(): Readonly<Record<string, BufferStatus>> {
  const streams = useStore(openStreams);
  const [statuses, setStatuses] = useState<Readonly<Record<string, BufferStatus>>>({});
  useEffect(() => {
    const ask = async () => {
      const ids = streams.flatMap(({ state }) => state.current().sessionId ?? []);
      const answer = ids.length ? await strovia.bufferStatus(ids) : {};
      setStatuses(answer);
      if (Object.values(answer).some(({ lowered, struggling }) => lowered || struggling)) closeLetGo();
    };
    // What fails is asked again in a second.
    const timer = setInterval(() => ask().catch(() => {}), STATUS_MS);
    return () => clearInterval(timer);
  }, [streams]);
  return statuses;
}
