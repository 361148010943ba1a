/*
 * Reports what came of a pasted link as one usage event, link_opened or link_open_failed. Both
 * carry the site, the kind and the text as usageLink gives it, and openedProps adds what depends
 * on the action.
 */
import { checkSourceUrl } from '../../shared/links/source-url.ts';
import { trackUsage } from './track-usage.ts';
import { usageLink } from './usage-link.ts';
import type { UsageProps } from './usage-props.ts';

/** What a pasted link has led to. */
type OpenedLink =
  | { readonly ok: false; readonly reason: string }
  | { readonly ok: true; readonly action: 'vod'; readonly vod: VodFacts | null }
  | { readonly ok: true; readonly action: 'download'; readonly title: string }
  | { readonly ok: true; readonly action: 'live'; readonly platform: string; readonly channel: string };

interface VodFacts {
  readonly title: string | null;
  readonly uploader: string | null;
  readonly duration: number | null;
}

export function reportLinkOpened(text: string, answer: OpenedLink) {
  const check = checkSourceUrl(text);
  // A text that fails the check is still reported: the empty object lets the defaults apply, so
  // site and kind are null.
  const { platform = null, kind = null } = check.status === 'ok' ? check.link : {};
  const link = { site: platform, kind, link: usageLink(text) };
  if (answer.ok) trackUsage('link_opened', { ...link, opens: answer.action, ...openedProps(answer) });
  else trackUsage('link_open_failed', { ...link, reason: answer.reason });
}

function openedProps(answer: OpenedLink & { ok: true }): UsageProps {
  if (answer.action === 'download') return { title: answer.title };
  if (answer.action === 'live') return { channel: `${answer.platform}/${answer.channel}` };
  // A vod without facts takes the same way and sends three nulls.
  const { title = null, uploader = null, duration = null } = answer.vod ?? {};
  return { title, channel: uploader, seconds: duration };
}
