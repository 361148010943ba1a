import { useEffect, useState } from 'react';

let reading: Promise<string | null> | undefined;
let known: string | null = null;

function askWorker(): Promise<string | null> {
  return new Promise((resolve) => {
    const worker = new Worker(new URL('./gpu-name.worker.ts', import.meta.url), { type: 'module' });
    const answer = (name: unknown) => {
      worker.terminate();
      resolve(typeof name === 'string' ? name : null);
    };
    worker.onmessage = (event) => answer(event.data);
    worker.onerror = () => answer(null);
  });
}

/** The graphics card's name, read once; null when it can't be told. */
export function readGpuRenderer(): Promise<string | null> {
  reading ??= askWorker()
    .catch(() => null)
    .then((name) => {
      known = name;
      return name;
    });
  return reading;
}

/** The name if it has been read already. */
export const knownGpuRenderer = () => known;

export function useGpuRenderer(): string | null {
  const [name, setName] = useState(known);
  useEffect(() => {
    readGpuRenderer().then(setName);
  }, []);
  return name;
}
