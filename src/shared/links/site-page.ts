import type { SourceLink } from './source-url.ts';

/**
 * The page of a video, in the one form that every yt-dlp understands. Kick's carry the channel too, of which any word
 * will do.
 */
export function sitePage({ platform, kind, id, url }: SourceLink, channel = 'channel'): string {
  const name = encodeURIComponent(id);
  if (kind === 'live') return url;
  switch (platform) {
    case 'twitch':
      return kind === 'vod' ? `https://www.twitch.tv/videos/${name}` : `https://clips.twitch.tv/${name}`;
    case 'kick':
      return `https://kick.com/${encodeURIComponent(channel)}/${kind === 'vod' ? 'videos' : 'clips'}/${name}`;
    case 'youtube':
      return kind === 'vod' ? `https://www.youtube.com/watch?v=${name}` : `https://www.youtube.com/clip/${name}`;
    case 'web':
      return url;
  }
}
