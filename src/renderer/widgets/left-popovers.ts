/** Closes pop-overs that Tab leaves: what it reaches next may lie behind them. Called once, as the page starts. */
export function watchPopovers() {
  addEventListener('focusin', ({ target }) => {
    for (const popover of document.querySelectorAll<HTMLElement>('[popover="auto"]:popover-open')) {
      const isAtButton = target instanceof HTMLButtonElement && target.popoverTargetElement === popover;
      if (!isAtButton && !popover.contains(target as Node)) popover.hidePopover();
    }
  });
}
