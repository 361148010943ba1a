/** What families are called in the page's stylesheet, where that is not their own name. */
const DRAWN_AS: Readonly<Record<string, string>> = {
  Inter: 'Inter Variable',
  // The family that users can add themselves has other line metrics.
  'TikTok Sans': 'Strovia TikTok Sans',
};

/** The families that a text is drawn with: its own first, then what stands in for letters that it lacks. */
export function fontStack(family: string): string {
  const drawn = Object.hasOwn(DRAWN_AS, family) ? DRAWN_AS[family] : family.replaceAll('"', '');
  return `"${drawn}", "Inter Variable", Inter, sans-serif`;
}
