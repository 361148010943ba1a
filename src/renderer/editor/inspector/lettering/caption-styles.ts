import { mirror } from '../../../stores/mirror.ts';
import { useStore } from '../../../stores/store.ts';

/** Only this page changes the saved styles, and every change answers with all of them. */
const store = mirror(
  () => {},
  () => strovia.listCaptionStyles(),
);

export const useCaptionStyles = () => useStore(store);
export const showCaptionStyles = store.emit;
