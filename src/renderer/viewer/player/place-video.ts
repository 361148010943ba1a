type Movable = ParentNode & { moveBefore?: (element: Element, before: Element | null) => void };

/** Puts a playing element somewhere else, and it plays on. */
export function placeVideo(element: Element, parent: Element) {
  if (element.parentNode === parent) return;
  const { moveBefore } = parent as Element & Movable;
  if (moveBefore && element.isConnected && parent.isConnected && element.ownerDocument === parent.ownerDocument) {
    moveBefore.call(parent, element, null);
  } else {
    parent.append(element);
  }
}
