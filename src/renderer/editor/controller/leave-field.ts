/**
 * Takes the keyboard out of a field, which only then makes its words a change. A press whose default is stopped leaves
 * it there, and so does a window that closes. To be called before anything of the project is looked at.
 */
export function leaveField() {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}

/** What one types in, or chooses by letters. */
export const TEXT_FIELD = [
  'input:not([type=checkbox], [type=radio], [type=range], [type=color], [type=button])',
  'textarea',
  'select',
  '[contenteditable]',
].join();
