import { storeOf, useStore } from '../../stores/store.ts';

/** Whether graphics may hang past the edges of the video. It is on again whenever the application starts. */
const unlocked = storeOf(true);

export const graphicsUnlocked = unlocked.current;
export const unlockGraphics = unlocked.emit;
export const useGraphicsUnlocked = () => useStore(unlocked);
