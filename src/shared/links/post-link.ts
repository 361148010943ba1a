import { isYoutubeVideoId } from './youtube-video.ts';

export const POST_SITES = ['tiktok', 'youtube', 'instagram'] as const;
/** A site whose posts the phone overlay can be filled from. */
export type PostSite = (typeof POST_SITES)[number];

export const POST_SITE_NAMES: Readonly<Record<PostSite, string>> = {
  tiktok: 'TikTok',
  youtube: 'YouTube',
  instagram: 'Instagram',
};

export interface PostLink {
  readonly site: PostSite;
  /** Always with https. */
  readonly url: string;
  /** Of the post; null where the link only leads to it. */
  readonly id: string | null;
}

const INSTAGRAM_CODE = /^[\w-]{5,80}$/;

/** The post that a typed link leads to, or nothing. */
export function overlayLink(typed: string): PostLink | null {
  const text = typed.trim();
  const address = /^[a-z]+:\/\//i.test(text) ? text : `https://${text}`;
  if (!text || /\s/.test(text) || !URL.canParse(address)) return null;
  const url = new URL(address);
  if (url.protocol !== 'https:' && url.protocol !== 'http:') return null;
  const found = postAt(url);
  return found && { ...found, url: url.href.replace(/^http:/, 'https:') };
}

function postAt({ hostname, pathname, searchParams }: URL): Omit<PostLink, 'url'> | null {
  const [first, second = '', third = ''] = pathname.split('/').filter(Boolean);
  switch (hostname.toLowerCase().replace(/^(www|m)\./, '')) {
    case 'vm.tiktok.com':
    case 'vt.tiktok.com':
      return first ? { site: 'tiktok', id: null } : null;
    case 'tiktok.com': {
      const [id] = /^\d+/.exec(third) ?? [];
      if (first && /^@./.test(first) && /^(video|photo)$/.test(second) && id) return { site: 'tiktok', id };
      return first === 't' && second ? { site: 'tiktok', id: null } : null;
    }
    case 'youtu.be':
      return youtubePost(first);
    case 'youtube.com':
      if (first === 'shorts' || first === 'live') return youtubePost(second);
      return first === 'watch' ? youtubePost(searchParams.get('v')) : null;
    case 'instagram.com': {
      const [, code = ''] = /\/(?:reels?|p|tv)\/+([^/]+)/.exec(pathname) ?? [];
      return INSTAGRAM_CODE.test(code) ? { site: 'instagram', id: code } : null;
    }
    default:
      return null;
  }
}

const youtubePost = (id: string | null | undefined) =>
  id && isYoutubeVideoId(id) ? ({ site: 'youtube', id } as const) : null;
