/*
 * Maps each transition look to the message that names it, ready to be passed to a translator.
 */
import type { TransitionLook } from '../../../shared/project/transition.ts';
import type { Message } from '../../../shared/words/message.ts';
import { transitionLookMessages } from './transition-look-messages.ts';

/**
 * The Record type demands an entry for each look, so a look added to the union doesn't compile
 * until it has a label here.
 */
export const LOOK_LABELS: Record<TransitionLook, Message> = {
  crossfade: transitionLookMessages.lookCrossfade,
  black: transitionLookMessages.lookBlack,
  flash: transitionLookMessages.lookFlash,
  slide: transitionLookMessages.lookSlide,
  swipe: transitionLookMessages.lookSwipe,
  zoom: transitionLookMessages.lookZoom,
  glitch: transitionLookMessages.lookGlitch,
  shake: transitionLookMessages.lookShake,
  blur: transitionLookMessages.lookBlur,
  cover: transitionLookMessages.lookCover,
  pixelate: transitionLookMessages.lookPixelate,
};
