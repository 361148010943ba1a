import { checkSourceUrl, type LinkCheck } from './source-url.ts';

const LONGEST_TEXT = 5000;
const LONGEST_LINK = 2000;

/** The different links in a text, in their order, without the punctuation of the sentence around them. */
export function pastedLinks(text: string): string[] {
  const links = new Map<string, string>();
  for (const word of text.split(/[\s<>"“”„«»]+/)) {
    const link = word.replace(/^[('[{*]+/, '').replace(/[)'\]}*.,;:!?…]+$/, '');
    const key = targetOf(link);
    if (key && !links.has(key)) links.set(key, link);
  }
  return [...links.values()];
}

/** What a link leads to, by which two ways of writing it count as one; nothing when it is no link. */
function targetOf(text: string): string | undefined {
  const check = checkSourceUrl(text);
  if (check.status === 'ok') return `${check.link.platform} ${check.link.kind} ${check.link.id}`;
  return check.status === 'unsupported-page' ? text.replace(/^https?:\/\//i, '') : undefined;
}

/** What a pasted text opens: the one link in it, wherever it stands. */
export function checkPastedLink(text: string): LinkCheck | { readonly status: 'several-links' } {
  const links = pastedLinks(text);
  if (links.length > 1) return { status: 'several-links' };
  return checkSourceUrl(links[0] ?? text);
}

/** The address of a text's only link, when that opens on one of the sites we know: offered without being asked. */
export function singleLinkIn(text: string): string | null {
  if (text.length > LONGEST_TEXT) return null;
  const [link, another] = pastedLinks(text);
  if (!link || another || link.length > LONGEST_LINK) return null;
  const check = checkSourceUrl(link);
  return check.status === 'ok' && check.link.platform !== 'web' ? check.link.url : null;
}
