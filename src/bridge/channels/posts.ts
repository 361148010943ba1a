import { z } from 'zod';
import { SOCIAL_PLATFORMS, type SocialPlatform } from '../../shared/accounts/social-platforms.ts';
import { request } from '../channel.ts';
import { Anything, Text, textUpTo } from '../checks.ts';

/** What the phone overlay shows around a clip: pictures, posts and their accounts. */
export const postRequests = {
  socialAvatar: request<(platform: SocialPlatform, handle: string) => string | null>(
    'socials:avatar',
    [z.enum(SOCIAL_PLATFORMS), Text],
    { otherwise: null },
  ),

  chooseOverlayPicture: request<() => string | null>('overlay:choosePicture', []),
  overlayFromLink: request<(link: string) => unknown>('overlay:fromLink', [textUpTo(2000)], {
    otherwise: { ok: false, problem: 'notALink', site: null },
  }),
  overlayPreviewFrame: request<() => unknown>('overlay:previewFrame', []),

  saveEditorFrame: request<(request: unknown) => void>('overlay:saveEditorFrame', [Anything]),
  prepareEditorCover: request<() => void>('overlay:prepareEditorCover', []),
  coverEditorStage: request<(rect: unknown) => boolean>('overlay:coverEditorStage', [Anything]),
  uncoverEditorStage: request<(mark: unknown) => void>('overlay:uncoverEditorStage', [Anything]),
};
