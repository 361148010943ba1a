import { devSetting } from '../../dev-settings.ts';

/**
 * What the sites' own pages send along when nobody is signed in. The sites change these from time to time; a post that
 * suddenly can't be read needs the new ones from the requests that the page makes in a browser.
 */

/** Instagram's web page, as it names itself, and the question with which it asks for one post. */
export const INSTAGRAM_WEB_HEADERS = {
  'X-IG-App-ID': '471028365590217',
  'X-ASBD-ID': '702868',
  'X-IG-WWW-Claim': '0',
  Accept: '*/*',
};
export const INSTAGRAM_POST_QUERY = {
  name: 'PolarisLoggedOutDesktopWWWPostRootContentQuery',
  documentId: '83292263073381509',
};

/** Says that the question about cookies was answered, which YouTube would ask in place of the page. */
export const YOUTUBE_CONSENT = { name: 'SOCS', value: 'CAI' };

export const OVERLAY_LINK_USER_AGENT =
  'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Safari/537.36';
/** TikTok leads those who preview links straight to the post. */
export const LINK_PREVIEW_USER_AGENT = 'facebookexternalhit/1.1';

export const POST_PAGE_HEADERS = { 'Accept-Language': 'en-US,en;q=0.9' };

/** Where posts, and the songs in them, are asked for. */
export const SITE_BASES = {
  tiktok: () => devSetting('STROVIA_TIKTOK_URL') ?? 'https://www.tiktok.com',
  youtube: () => devSetting('STROVIA_YOUTUBE_URL') ?? 'https://www.youtube.com',
  instagram: () => devSetting('STROVIA_INSTAGRAM_URL') ?? 'https://www.instagram.com',
  music: () => devSetting('STROVIA_APPLE_MUSIC_URL') ?? 'https://itunes.apple.com',
};
