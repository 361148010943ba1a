import type { Handlers } from '../core/handlers.ts';
import { chooseOverlayPicture } from './overlay-pictures.ts';
import { socialAvatar } from './social-avatars.ts';

export const postHandlers: Handlers<'socialAvatar' | 'chooseOverlayPicture'> = { socialAvatar, chooseOverlayPicture };
