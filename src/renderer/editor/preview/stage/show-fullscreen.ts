/** Shows the stage alone, and afterwards gives the keyboard back to what had it. */
export function showFullscreen(stage: Element) {
  const opener = document.activeElement;
  const watching = new AbortController();
  const look = () => {
    if (document.fullscreenElement) return;
    watching.abort();
    if (opener instanceof HTMLElement) opener.focus();
  };
  stage.addEventListener('fullscreenchange', look, { signal: watching.signal });
  stage.requestFullscreen().catch((error) => {
    watching.abort();
    console.warn("[preview] couldn't fill the screen:", error);
  });
}
