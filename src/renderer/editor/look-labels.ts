import type { TransitionLook } from '../../shared/project/transition.ts';
import type { Message } from '../../shared/words/message.ts';
import { editorMessages } from './editor-messages.ts';

export const LOOK_LABELS: Record<TransitionLook, Message> = {
  crossfade: editorMessages.lookCrossfade,
  black: editorMessages.lookBlack,
  flash: editorMessages.lookFlash,
  slide: editorMessages.lookSlide,
  swipe: editorMessages.lookSwipe,
  zoom: editorMessages.lookZoom,
  glitch: editorMessages.lookGlitch,
  shake: editorMessages.lookShake,
  blur: editorMessages.lookBlur,
  cover: editorMessages.lookCover,
  pixelate: editorMessages.lookPixelate,
};
