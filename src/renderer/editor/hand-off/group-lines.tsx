import type { ReactNode } from 'react';
import type { SocialAccount } from '../../../shared/accounts/accounts-document.ts';
import { SOCIAL_MARKS } from '../../../shared/accounts/social-platforms.ts';
import { useT } from '../../words/use-t.ts';
import { handOffMessages } from './hand-off-messages.ts';

interface GroupLinesProps {
  name: string;
  members: readonly SocialAccount[];
  /** Where its files go. */
  folder: string;
  children?: ReactNode;
}

/** An account group in words: who it is, and what its accounts get. */
export function GroupLines({ name, members, folder, children }: GroupLinesProps) {
  const t = useT();
  const platforms = [...new Set(members.map(({ platform }) => SOCIAL_MARKS[platform].name))];
  return (
    <span>
      <span>
        <b>{name}</b>
        <span className="sv-note"> · {platforms.join(', ')}</span>
      </span>
      <span className="sv-note sv-file-folder" title={folder}>
        <span>{folder}</span>
        {members.length > 1 && <span> · {t(handOffMessages.sharedRender)}</span>}
      </span>
      {children}
    </span>
  );
}
