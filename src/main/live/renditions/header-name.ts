import { createHash } from 'node:crypto';

/** The file name of a header, whatever signature the site puts behind its address each time. */
export const headerName = (url: string) =>
  `init-${createHash('sha1').update(new URL(url).pathname).digest('hex').slice(0, 12)}.mp4`;
