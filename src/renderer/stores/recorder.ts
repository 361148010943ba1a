import { record } from '@rrweb/record';
import { redactPaths } from '../../shared/redact-paths.ts';

/** Streams, the user's own videos and pictures, and texts that are typed in place are no part of a recording. */
const LEFT_OUT = 'video, canvas, img, iframe, [contenteditable]';
const SEND_EVERY_MS = 5000;

export interface RecordingAddress {
  host: string;
  key: string;
  installId: string;
}

/** The page's own styles hold addresses that look like paths. */
const withoutPaths = (name: string, value: unknown) =>
  typeof value === 'string' && name !== '_cssText' ? redactPaths(value) : value;

/** Records what happens on the screen, without anything that is typed, until the answered function is called. */
export function startRecorder({ host, key, installId }: RecordingAddress, sessionId: string): () => void {
  let waiting: string[] = [];
  const send = () => {
    if (!waiting.length) return;
    const properties = `{"token":${JSON.stringify(key)},"distinct_id":${JSON.stringify(installId)},"$lib":"strovia","$session_id":"${sessionId}","$window_id":"${sessionId}","$snapshot_data":[${waiting}]}`;
    waiting = [];
    fetch(`${host}/s/`, { method: 'POST', body: `[{"event":"$snapshot","properties":${properties}}]` }).catch(() => {});
  };
  const stop = record({
    emit: (event) => waiting.push(JSON.stringify(event, withoutPaths)),
    maskAllInputs: true,
    blockSelector: LEFT_OUT,
    sampling: { mousemove: 100, scroll: 150, input: 'last' },
  });
  const timer = setInterval(send, SEND_EVERY_MS);
  return () => {
    stop?.();
    clearInterval(timer);
    send();
  };
}
