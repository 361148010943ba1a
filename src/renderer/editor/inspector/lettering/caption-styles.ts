import { mirror, useStore } from '../../../stores/bridge-store.ts';

/** Only this page changes the saved styles, and every change answers with all of them. */
const store = mirror(
  () => {},
  () => strovia.listCaptionStyles(),
);

export const useCaptionStyles = () => useStore(store);
export const showCaptionStyles = store.emit;
