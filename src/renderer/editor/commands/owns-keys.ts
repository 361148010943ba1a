import { TEXT_FIELD } from '../controller/leave-field.ts';

const POPUP = 'dialog, [role=dialog], [role=listbox], [role=menu], [aria-haspopup][aria-expanded=true]';
const USES_ARROWS = 'input[type=range], input[type=radio], [role=slider], [role=radiogroup], [role=separator]';

const ARROW = /^(Alt\+)?(Shift\+)?Arrow/;
const ARROW_OR_END = /^(Alt\+)?(Shift\+)?(Arrow|Home$|End$)/;

/** Whether the keyboard belongs to what has the focus: one types there, or a menu or dialog is open. */
export const ownsKeys = (element: Element): boolean => element.closest(`${TEXT_FIELD}, ${POPUP}`) !== null;

/** Whether this key moves what has the focus, such as a slider. */
export const ownsArrow = (element: Element, key: string): boolean =>
  (ARROW_OR_END.test(key) && element.closest(USES_ARROWS) !== null) ||
  (ARROW.test(key) && element.closest('[data-owns-arrows]') !== null);
