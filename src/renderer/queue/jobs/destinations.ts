import type { AccountsDocument } from '../../../shared/accounts/accounts-document.ts';
import { groupHandle, toldApart } from '../../../shared/accounts/groups.ts';
import type { SocialPlatform } from '../../../shared/accounts/social-platforms.ts';
import type { QueueJob, RenderDestination } from '../../../shared/queue/queue-document.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { useT } from '../../words/use-t.ts';
import { queueMessages } from '../queue-messages.ts';

interface ShownDestination {
  label: string;
  platforms: SocialPlatform[];
}

/** A group that has lost all its accounts has lost its folder too. */
function describe(
  { groupId }: Pick<RenderDestination, 'groupId'>,
  accounts: AccountsDocument | null,
  t: Translator,
): ShownDestination {
  const members = accounts?.socials.filter((social) => social.groupId === groupId) ?? [];
  return {
    label: (accounts && groupId && toldApart(accounts, groupId, groupHandle)) || t(queueMessages.defaultFolder),
    platforms: [...new Set(members.map(({ platform }) => platform))],
  };
}

/** Whose video a job makes and where its files go, as far as the accounts are known. */
export function useJobAccounts({ streamerId, destinations }: Pick<QueueJob, 'streamerId' | 'destinations'>) {
  const t = useT();
  const accounts = useAccounts();
  const shown = destinations.map((destination) => describe(destination, accounts, t));
  return {
    streamer: accounts?.streamers.find(({ id }) => id === streamerId) ?? null,
    labels: shown.map(({ label }) => label),
    /** What is written of a job that isn't done. */
    placed: destinations.map(({ file }, index) => ({ place: shown[index]?.label ?? '', path: file ?? null })),
    platforms: [...new Set(shown.flatMap(({ platforms }) => platforms))],
  };
}
