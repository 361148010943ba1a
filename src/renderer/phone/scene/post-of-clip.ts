import type { AccountsDocument } from '../../../shared/accounts/accounts-document.ts';
import type { SocialPlatform } from '../../../shared/accounts/social-platforms.ts';
import type { OverlayDetails } from '../../../shared/settings/overlay-details.ts';
import type { OverlayApp } from '../../../shared/settings/overlay-look.ts';
import type { ShownPost } from './scene.ts';

const OVERLAY_PLATFORM: Readonly<Record<OverlayApp, SocialPlatform>> = {
  tiktok: 'tiktok',
  shorts: 'youtube',
  reels: 'instagram',
};

interface ClipAccount {
  name: string;
  handle: string;
  platform: SocialPlatform;
}

/** The account that a streamer's clips are posted to: the first one on the app's platform, by the order of the groups. */
export function clipAccount(
  accounts: AccountsDocument | null,
  streamerId: string | null,
  app: OverlayApp,
): ClipAccount | null {
  if (!accounts || !streamerId) return null;
  const platform = OVERLAY_PLATFORM[app];
  for (const group of accounts.groups) {
    if (!group.streamerIds.includes(streamerId)) continue;
    const social = accounts.socials.find((one) => one.groupId === group.id && one.platform === platform);
    if (social) return { name: group.name || social.handle, handle: social.handle, platform };
  }
  return null;
}

type Filler = Pick<ShownPost, 'name' | 'handle' | 'caption'>;

/** Only what was never filled in comes from the account, and then from the filler: an emptied text stays empty. */
export function overlayPost(details: OverlayDetails, account: ClipAccount | null, filler: Filler): ShownPost {
  return {
    ...details,
    name: details.name ?? account?.name ?? filler.name,
    handle: (details.handle ?? account?.handle ?? filler.handle).replace(/^@/, ''),
    caption: details.caption ?? filler.caption,
  };
}
