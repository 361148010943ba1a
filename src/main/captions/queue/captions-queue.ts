import { currentSettings, onSettingsChange } from '../../core/settings.ts';
import { holdAwake } from '../../core/stay-awake.ts';
import { createHearingQueue } from './hearing-queue.ts';

/** The longest that Strovia works on captions that nobody asked for. */
export const BACKGROUND_CAPTIONS_SECONDS = 60;

/** Everything that is heard goes through it. */
export const captionsQueue = createHearingQueue({
  allowsBackground: () => currentSettings().backgroundCaptions,
  backgroundLimitMs: BACKGROUND_CAPTIONS_SECONDS * 1000,
  hold: () => holdAwake('captions'),
});
onSettingsChange(captionsQueue.dropBackground);
