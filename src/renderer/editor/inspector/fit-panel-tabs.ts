import { useEffect } from 'react';

/** What gives way while a tab's words are cut, one after the other; the stylesheet says how. */
const SQUEEZES = ['data-tabs-compact', 'data-tabs-no-count', 'data-tabs-wrap'] as const;
const SLACK_PX = 0.5;

function isWhole(tab: Element): boolean {
  const contents = document.createRange();
  contents.selectNodeContents(tab);
  const inner = contents.getBoundingClientRect();
  const outer = tab.getBoundingClientRect();
  const { paddingLeft, paddingRight } = getComputedStyle(tab);
  return (
    inner.left >= outer.left + Number.parseFloat(paddingLeft) - SLACK_PX &&
    inner.right <= outer.right - Number.parseFloat(paddingRight) + SLACK_PX
  );
}

function squeeze(workspace: HTMLElement) {
  const tabs = [...workspace.querySelectorAll('.sv-panel-tabs > *')];
  for (let level = 0; level <= SQUEEZES.length; level += 1) {
    for (const [index, mark] of SQUEEZES.entries()) workspace.toggleAttribute(mark, index < level);
    if (tabs.every(isWhole)) return;
  }
}

/** Keeps the words on the tabs of all panels whole, whatever their width and the language. */
export function useFitPanelTabs(workspace: HTMLElement | null) {
  useEffect(() => {
    if (!workspace) return;
    const refit = () => squeeze(workspace);
    const sizes = new ResizeObserver(refit);
    const words = new MutationObserver(refit);
    for (const row of workspace.querySelectorAll('.sv-panel-tabs')) {
      if (row.parentElement) sizes.observe(row.parentElement);
      words.observe(row, { childList: true, characterData: true, subtree: true });
    }
    refit();
    let isThere = true;
    document.fonts.ready.then(() => isThere && refit());
    return () => {
      isThere = false;
      sizes.disconnect();
      words.disconnect();
    };
  }, [workspace]);
}
