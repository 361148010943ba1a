import type { postRequests } from '../../bridge/channels/posts.ts';
import type { Handlers } from '../core/handlers.ts';
import { overlayFromLink } from './links/overlay-from-link.ts';
import { chooseOverlayPicture } from './overlay-pictures.ts';
import { overlayPreviewFrame, saveEditorFrame } from './preview-frame.ts';
import { socialAvatar } from './social-avatars.ts';

export const postHandlers: Handlers<keyof typeof postRequests> = {
  socialAvatar,
  chooseOverlayPicture,
  overlayFromLink,
  saveEditorFrame,
  overlayPreviewFrame,
};
