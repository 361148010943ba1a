import { addStreamer, findStreamer } from '../../../shared/accounts/streamers.ts';
import { checkPastedLink } from '../../../shared/links/pasted-links.ts';
import type { ResolvedLink } from '../../../shared/links/resolved-link.ts';
import { explainFailure, failureReason } from '../../../shared/words/failure.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { newId } from '../../frame/new-id.ts';
import { hashFor, screenHref } from '../../frame/routes/routes.ts';
import { saveAccounts } from '../../stores/accounts-mirror.ts';
import { loadHls } from '../../viewer/player/player.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { linkPanelMessages } from './link-panel-messages.ts';

/** What a link that is being opened waits for. */
export type LinkStep = 'looking-up' | 'downloading' | 'reading';

interface LinkOpening {
  readonly text: string;
  readonly t: Translator;
  /** Aborted when nobody waits for it any more. */
  readonly signal: AbortSignal;
  readonly onStep: (step: LinkStep) => void;
}

type Opened = { readonly hash: string } | { readonly problem: string };

/** Opens what a pasted text leads to: answers the address of its screen, or why there is none. */
export async function openLink({ text, t, signal, onStep }: LinkOpening): Promise<Opened> {
  if (checkPastedLink(text).status !== 'ok') strovia.reportPasteRefused(text).catch(() => {});
  onStep('looking-up');
  // The player is there by the time that the site has answered.
  void loadHls();
  const answer = await strovia.resolveLink(text);
  signal.throwIfAborted();
  if (!answer.ok) return { problem: answer.message };
  if (answer.action === 'vod') return { hash: screenHref('viewer', { vod: answer.vodId }) };
  if (answer.action === 'live') return { hash: screenHref('viewer', { watch: await streamerIdOf(answer) }) };
  onStep('downloading');
  return download(answer, { text, t, signal, onStep });
}

/** Who isn't in the list yet comes into it: the Viewer plays nobody else. */
async function streamerIdOf({ platform, channel, name }: Extract<ResolvedLink, { action: 'live' }>): Promise<string> {
  const accounts = await strovia.getAccounts();
  const known = findStreamer(accounts, { platform, channel });
  if (known) return known.id;
  const id = newId();
  const added = addStreamer(accounts, { id, platform, channel, name });
  if (added.ok) await saveAccounts(added.accounts);
  return id;
}

async function download(
  { url, title }: Extract<ResolvedLink, { action: 'download' }>,
  { t, signal, onStep }: LinkOpening,
): Promise<Opened> {
  const cancel = () => void strovia.cancelLinkDownload().catch(() => {});
  signal.addEventListener('abort', cancel);
  try {
    const video = await strovia.downloadLink(url, title);
    signal.throwIfAborted();
    if (!video.ok) return { problem: explainFailure(t, t(linkPanelMessages.notDownloaded), video.failure ?? null) };
    onStep('reading');
    const project = await strovia.newProject([video.path]);
    return project && project !== 'unreadable'
      ? { hash: hashFor('editor') }
      : { problem: t(commonMessages.videoUnreadable) };
  } catch (error) {
    signal.throwIfAborted();
    return { problem: explainFailure(t, t(commonMessages.clipNotOpened), failureReason(error)) };
  } finally {
    signal.removeEventListener('abort', cancel);
  }
}
