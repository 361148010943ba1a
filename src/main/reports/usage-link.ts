import { checkPastedLink, pastedLinks } from '../../shared/links/pasted-links.ts';
import { checkSourceUrl } from '../../shared/links/source-url.ts';
import type { UsageProps } from './usage-props.ts';

const LINK_MAX = 500;

/** A link as events may carry it: of sites that we don't know only the page, without what its address was given. */
export function usageLink(text: string): string | null {
  const check = checkSourceUrl(text);
  if (check.status !== 'ok') return null;
  const { platform, url } = check.link;
  const { protocol, host, pathname } = new URL(url);
  return (platform === 'web' ? `${protocol}//${host}${pathname}` : url).slice(0, LINK_MAX);
}

/** Hosts of the user's own network. */
const PRIVATE_HOST = /^\d+(\.\d+){3}$|^\[|\.(local|lan|home|internal|localdomain|arpa)$/;

/** The same for a link that was pasted and not taken; none into the user's own network. */
export function pasteLink(text: string): string | null {
  const check = checkSourceUrl(text);
  if (check.status === 'unsupported-page') return text.trim().slice(0, LINK_MAX);
  if (check.status !== 'ok' || PRIVATE_HOST.test(new URL(check.link.url).hostname)) return null;
  return usageLink(text);
}

/** Something that was meant as a web address, though it leads nowhere that we know. */
const LOOKS_LIKE_LINK = /\b(?:https?:\/\/|www\.|[\w-]+\.[a-z]{2,}\/)/i;

/** Why a pasted text opened nothing; nothing to tell when it did, or was empty. */
export function pasteRefusedProps(text: string): UsageProps | null {
  const check = checkPastedLink(text);
  const { length } = text.trim();
  const [first = '', second = '', ...more] = pastedLinks(text);
  switch (check.status) {
    case 'ok':
    case 'empty':
      return null;
    case 'unsupported-page':
      return { reason: 'not-a-video', site: check.platform, link: pasteLink(first), length };
    case 'several-links':
      return {
        reason: 'several-links',
        links: 2 + more.length,
        link: pasteLink(first),
        link2: pasteLink(second),
        length,
      };
    case 'unrecognized':
      return { reason: LOOKS_LIKE_LINK.test(text) ? 'not-a-site' : 'not-a-link', length };
  }
}
