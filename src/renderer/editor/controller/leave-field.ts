/**
 * Takes the keyboard out of a field, which only then makes its words a change. A press whose default is stopped leaves
 * it there, and so does a window that closes. To be called before anything of the project is looked at.
 */
export function leaveField() {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
