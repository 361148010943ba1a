import { pageAddress } from '../../../shared/page-address.ts';
import type { OverlayDetails } from '../../../shared/settings/overlay-details.ts';
import type { OverlayApp, OverlayLook } from '../../../shared/settings/overlay-look.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { useSocialAvatar } from '../../stores/social-avatars.ts';
import { useT } from '../../words/use-t.ts';
import { phoneSwitchMessages } from '../phone-switch-messages.ts';
import { clipAccount, overlayPost } from './post-of-clip.ts';
import type { OverlayScene } from './scene.ts';
import { shownDetails } from './shown-details.ts';
import { useComputerStatus } from './use-computer-status.ts';

interface SceneOptions {
  /** Nothing for no phone. */
  app: OverlayApp | undefined;
  look: OverlayLook;
  /** As the settings hold them. */
  details: OverlayDetails;
  streamerId: string | null;
  aspect: number;
  seconds: number;
}

export interface SceneOnPhone {
  scene: OverlayScene;
  /** The addresses of the pictures of whoever posted it, and of its sound. */
  picture: string | null;
  soundPicture: string | null;
}

export const overlayPictureAddress = (file: string) => pageAddress(`strovia-media://overlay-picture/${file}`);

/** What a phone shows around a clip: the post of the settings, filled up from the account that the clip is made for. */
export function useOverlayScene({ app, details, streamerId, ...shape }: SceneOptions): SceneOnPhone | undefined {
  const t = useT();
  const accounts = useAccounts();
  const status = useComputerStatus(app !== undefined);
  const shown = shownDetails(details, shape.look);
  const account = app ? clipAccount(accounts, streamerId, app) : null;
  // With a handle of its own, the post is somebody else's.
  const owner = shown.handle === null ? account : null;
  const avatar = useSocialAvatar(owner?.platform, owner?.handle);
  if (!app) return undefined;
  const filler = {
    name: t(phoneSwitchMessages.fillerName),
    handle: t(phoneSwitchMessages.fillerHandle),
    caption: t(phoneSwitchMessages.fillerCaption),
  };
  return {
    scene: { app, ...shape, post: overlayPost(shown, account, filler), language: t.language, status },
    picture: shown.picture ? overlayPictureAddress(shown.picture) : avatar && pageAddress(avatar),
    soundPicture: shown.soundPicture && overlayPictureAddress(shown.soundPicture),
  };
}
