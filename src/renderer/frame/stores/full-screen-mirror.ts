import { mirror, useStore } from './bridge-store.ts';

const store = mirror<boolean>(
  (hear) => strovia.onWindowFullScreen(hear),
  () => strovia.windowFullScreen(),
);

/** Whether this page's window fills the screen. */
export const useFullScreen = () => useStore(store) ?? false;
