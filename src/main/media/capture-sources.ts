import type { MediaSource } from '../../shared/project/media.ts';

/** Where the files come from that Strovia captured or downloaded itself, the oldest first. */
const sources = new Map<string, MediaSource>();
const MOST = 200;

export const sourceOf = (path: string): MediaSource | undefined => sources.get(path);

export function rememberSource(path: string, source: MediaSource) {
  sources.delete(path);
  sources.set(path, source);
  const [oldest] = sources.keys();
  if (sources.size > MOST && oldest !== undefined) sources.delete(oldest);
}
