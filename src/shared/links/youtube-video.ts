import { checkSourceUrl } from './source-url.ts';

export const isYoutubeVideoId = (id: string) => /^[\w-]{11}$/.test(id);

/** The id of the video that a link opens on YouTube. */
export function youtubeVideoId(link: string): string | null {
  const check = checkSourceUrl(link);
  if (check.status !== 'ok' || check.link.platform !== 'youtube' || check.link.kind === 'clip') return null;
  return isYoutubeVideoId(check.link.id) ? check.link.id : null;
}
