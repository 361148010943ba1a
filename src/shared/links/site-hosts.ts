export const SITES = ['twitch', 'kick', 'youtube'] as const;
/** A site whose streams and videos open by their links. */
export type Site = (typeof SITES)[number];

export const SITE_NAMES: Readonly<Record<Site, string>> = { twitch: 'Twitch', kick: 'Kick', youtube: 'YouTube' };

/** Every host name that a site's links carry. */
export const SITE_HOSTS: ReadonlyMap<string, Site> = new Map([
  ['twitch.tv', 'twitch'],
  ['www.twitch.tv', 'twitch'],
  ['m.twitch.tv', 'twitch'],
  ['clips.twitch.tv', 'twitch'],
  ['kick.com', 'kick'],
  ['www.kick.com', 'kick'],
  ['youtube.com', 'youtube'],
  ['www.youtube.com', 'youtube'],
  ['m.youtube.com', 'youtube'],
  ['music.youtube.com', 'youtube'],
  ['youtu.be', 'youtube'],
]);

/** Hosts on which every path is one clip or one video. */
export const CLIPS_HOST = 'clips.twitch.tv';
export const SHORT_HOST = 'youtu.be';
