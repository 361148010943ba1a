import './account-list.css';
import type { AccountsDocument, SocialAccount } from '../../shared/accounts/accounts-document.ts';
import { groupOutputFolder } from '../../shared/accounts/group-files.ts';
import { groupName, groupsWithMembers } from '../../shared/accounts/groups.ts';
import { StreamerAvatar } from '../frame/avatars/streamer-avatar.tsx';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { SocialFace } from './social-face.tsx';
import { socialMessages } from './social-messages.ts';

interface AccountListProps {
  accounts: AccountsDocument;
  outputFolder: string;
  onEdit: (social: SocialAccount, toStreamers?: boolean) => void;
  /** Adds an account to a group. */
  onLink: (groupId: string) => void;
  onGroup: (groupId: string, toStreamers?: boolean) => void;
}

/** The social accounts in their groups, each with the streamers whose clips it gets and the folder they go to. */
export function AccountList({ accounts, outputFolder, onEdit, onLink, onGroup }: AccountListProps) {
  const t = useT();
  return (
    <ul className="sv-accounts">
      {groupsWithMembers(accounts).map(({ group, members }) => {
        const streamers = accounts.streamers.filter(({ id }) => group.streamerIds.includes(id));
        const [only, ...others] = members;
        // A group of one is changed together with its account.
        const openStreamers = () => (only && !others.length ? onEdit(only, true) : onGroup(group.id, true));
        return (
          <li key={group.id} className="sv-card">
            {group.name && <h4>{group.name}</h4>}
            <div>
              {members.map((social) => (
                <button key={social.id} type="button" className="sv-account" onClick={() => onEdit(social)}>
                  <SocialFace social={social} />@{social.handle}
                </button>
              ))}
              <button
                type="button"
                className="btn sv-quiet sv-icon sv-small"
                title={t(socialMessages.linkAccount)}
                aria-label={`${t(socialMessages.linkAccount)}: ${groupName(accounts, group.id)}`}
                onClick={() => onLink(group.id)}
              >
                <Icon name="i-plus" />
              </button>
            </div>
            <button type="button" className="sv-gets" onClick={openStreamers}>
              <span className="sv-note">{t(socialMessages.clipsOf)}</span>
              {streamers.length ? (
                <span className="sv-faces">
                  {streamers.slice(0, 6).map((streamer) => (
                    <StreamerAvatar key={streamer.id} streamer={streamer} />
                  ))}
                  <span>{streamers.map(({ name }) => name).join(', ')}</span>
                </span>
              ) : (
                <span>{t(socialMessages.chooseStreamers)}</span>
              )}
              <Icon name="i-chev-r" />
            </button>
            <p className="sv-note sv-path">
              <Icon name="i-folder" /> {groupOutputFolder(accounts, group.id, outputFolder)}
            </p>
          </li>
        );
      })}
    </ul>
  );
}
