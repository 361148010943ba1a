export const SOCIAL_PLATFORMS = ['tiktok', 'youtube', 'instagram', 'x', 'snapchat'] as const;
export type SocialPlatform = (typeof SOCIAL_PLATFORMS)[number];

/** How each platform is shown. */
export const SOCIAL_MARKS: Readonly<Record<SocialPlatform, { readonly name: string }>> = {
  tiktok: { name: 'TikTok' },
  youtube: { name: 'YouTube' },
  instagram: { name: 'Instagram' },
  x: { name: 'Twitter/X' },
  snapchat: { name: 'Snapchat' },
};
