import type { OverlayDetails } from '../../../shared/settings/overlay-details.ts';
import type { OverlayApp, OverlayLook } from '../../../shared/settings/overlay-look.ts';
import type { Language } from '../../../shared/words/language.ts';

/** What the phone's status bar says about this computer. */
export interface ComputerStatus {
  clock: string;
  /** In percent. */
  battery: number;
  charging: boolean;
}

/** The post, with every text that a screen must have. */
export interface ShownPost extends OverlayDetails {
  name: string;
  handle: string;
  caption: string;
}

/** All that a phone shows around a video, as plain data. */
export interface OverlayScene {
  app: OverlayApp;
  look: OverlayLook;
  post: ShownPost;
  language: Language;
  /** The video's width by its height. */
  aspect: number;
  /** Its length. */
  seconds: number;
  status: ComputerStatus;
}
