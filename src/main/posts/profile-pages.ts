import type { SocialPlatform } from '../../shared/accounts/social-platforms.ts';

interface ProfileSite {
  /** The page of a handle that is ready for an address. */
  readonly page: (handle: string) => string;
  /** Where the site keeps its users' pictures: an address elsewhere is none of them. */
  readonly pictureHost: RegExp;
  readonly picturePath?: string;
  readonly userAgent: string;
}

const BROWSER = 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0 Safari/537.36';
/** Shows pages that are for signed-in people alone to those who preview links. */
const LINK_PREVIEW = 'facebookexternalhit/1.1';

export const PROFILE_SITES: Readonly<Record<SocialPlatform, ProfileSite>> = {
  tiktok: {
    page: (handle) => `https://www.tiktok.com/@${handle}`,
    pictureHost: /\.tiktokcdn(-us|-eu)?\.com$/,
    userAgent: BROWSER,
  },
  youtube: {
    page: (handle) => `https://www.youtube.com/@${handle}`,
    pictureHost: /^yt3\.(googleusercontent|ggpht)\.com$/,
    userAgent: BROWSER,
  },
  x: {
    page: (handle) => `https://x.com/${handle}`,
    pictureHost: /^pbs\.twimg\.com$/,
    picturePath: '/profile_images/',
    userAgent: BROWSER,
  },
  instagram: {
    page: (handle) => `https://www.instagram.com/${handle}/`,
    pictureHost: /\.(cdninstagram\.com|fbcdn\.net)$/,
    userAgent: LINK_PREVIEW,
  },
  snapchat: {
    page: (handle) => `https://www.snapchat.com/add/${handle}`,
    pictureHost: /\.sc-cdn\.net$/,
    userAgent: BROWSER,
  },
};

/** The address of the profile picture that a page shows. */
export function profilePictureUrl(platform: SocialPlatform, page: string): string | null {
  const found = platform === 'tiktok' ? /"avatarLarger"\s*:\s*"([^"]*)"/.exec(page)?.[1] : previewPicture(page);
  const address = found
    ?.replace(/\\u002f/gi, '/')
    .replaceAll('\\/', '/')
    .replaceAll('&amp;', '&');
  if (!address || !URL.canParse(address)) return null;
  const { protocol, hostname, pathname } = new URL(address);
  const { pictureHost, picturePath = '/' } = PROFILE_SITES[platform];
  const isPicture = protocol === 'https:' && pictureHost.test(hostname) && pathname.startsWith(picturePath);
  return isPicture ? address : null;
}

/** What a link to the page would be previewed with. */
function previewPicture(page: string): string | undefined {
  const [tag = ''] = page.match(/<meta\s[^>]*\bproperty=(["'])og:image\1[^>]*>/i) ?? [];
  return /\bcontent=(["'])(.*?)\1/i.exec(tag)?.[2];
}
