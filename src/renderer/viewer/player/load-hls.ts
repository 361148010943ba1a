import type Hls from 'hls.js';

let loading: Promise<typeof Hls> | undefined;

/** The library that plays HLS; it is large, so it comes when a screen first needs it. */
export function loadHls(): Promise<typeof Hls> {
  loading ??= import('hls.js').then((module) => module.default);
  return loading;
}
