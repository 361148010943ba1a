import type { LinkRefusal } from '../../shared/links/resolved-link.ts';
import { SITE_NAMES, type Site } from '../../shared/links/site-hosts.ts';
import { type FailureReason, failureSentence } from '../../shared/words/failure.ts';
import { translate } from '../core/translate.ts';
import { linkMessages } from './link-messages.ts';
import { unplayableLinkMessages } from './unplayable-link-messages.ts';

/** Tells the user why a link doesn't open. */
export function refusalMessage(reason: LinkRefusal, platform: Site | 'web'): string {
  const site = platform === 'web' ? null : SITE_NAMES[platform];
  switch (reason) {
    case 'not-a-link':
      return translate(unplayableLinkMessages.pasteLink);
    case 'live-elsewhere':
      return translate(unplayableLinkMessages.liveNotWatchable);
    case 'not-playable':
      return translate(unplayableLinkMessages.cantPlay);
    case 'age-restricted':
      return site ? translate(linkMessages.ageRestricted, { site }) : translate(linkMessages.siteAgeRestricted);
    case 'busy':
      return site ? translate(linkMessages.busy, { site }) : translate(linkMessages.siteBusy);
    case 'members-only':
      return translate(linkMessages.membersOnly);
    case 'not-started':
      return translate(linkMessages.notStarted);
    case 'no-video':
      return translate(linkMessages.noVideo);
    case 'private':
    case 'gone':
    case 'region':
    case 'restricted':
      return translate(linkMessages[reason]);
    default:
      return failureMessage(reason);
  }
}

/** What the user can do about it, where there is something. */
const failureMessage = (reason: FailureReason) => translate(failureSentence(reason) ?? linkMessages.notOpened);
