/** Watches whether somebody types in captions. */
export function watchTyping(): { readonly isSeen: () => boolean; readonly end: () => void } {
  const listening = new AbortController();
  let isTyped = false;
  const hear = ({ target }: Event) => {
    isTyped ||= target instanceof Element && target.closest('[data-caption-editor]') !== null;
  };
  addEventListener('input', hear, { capture: true, signal: listening.signal });
  return { isSeen: () => isTyped, end: () => listening.abort() };
}
