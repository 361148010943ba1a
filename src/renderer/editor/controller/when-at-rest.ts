import type { Editor } from './editor.ts';
import { TEXT_FIELD } from './leave-field.ts';

const LOOK_AGAIN_MS = 200;

/**
 * Settles when the user neither types nor holds anything: what that shows would take the place of an answer's changes. A
 * field that goes from the page with the keyboard in it tells nothing, so this looks. A clip that gives way to the next
 * one is left as it was rendered.
 */
export async function whenAtRest({ now, whenReleased }: Editor) {
  const isChanging = () =>
    now().dragging !== null || now().givingWay !== null || document.activeElement?.matches(TEXT_FIELD);
  do {
    while (isChanging() && !now().hasEnded) await new Promise((go) => setTimeout(go, LOOK_AGAIN_MS));
  } while (await whenReleased());
}
