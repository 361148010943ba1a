import type { Point } from '../../widgets/menu-place.ts';

/** Inputs of these types hold text that can be selected and pasted over. */
const TEXT_INPUTS = ['text', 'search', 'url', 'tel', 'email', 'password'];

export type TextBox = HTMLInputElement | HTMLTextAreaElement;

/** The text box that an event on an element is about: a label stands for its box. */
export function textBoxAt(target: EventTarget | null): TextBox | null {
  if (!(target instanceof Element)) return null;
  const element = target.closest('label')?.control ?? target;
  const isText =
    element instanceof HTMLTextAreaElement ||
    (element instanceof HTMLInputElement && TEXT_INPUTS.includes(element.type));
  return isText && !element.disabled ? element : null;
}

export const selectedIn = ({ value, selectionStart, selectionEnd }: TextBox) =>
  value.slice(selectionStart ?? 0, selectionEnd ?? 0);

/** The text that is selected on the page, when the point lies on it. */
export function selectedTextAt({ x, y }: Point): string {
  const selection = getSelection();
  const text = selection?.toString() ?? '';
  if (!selection || selection.isCollapsed || text.trim() === '') return '';
  const ranges = Array.from({ length: selection.rangeCount }, (_, index) => selection.getRangeAt(index));
  const isOn = ({ left, right, top, bottom }: DOMRect) => left <= x && x <= right && top <= y && y <= bottom;
  return ranges.some((range) => [...range.getClientRects()].some(isOn)) ? text : '';
}
