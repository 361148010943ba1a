import type { ReactNode } from 'react';
import type { AccountsDocument, BrandGroup, SocialAccount } from '../../../shared/accounts/accounts-document.ts';
import { groupOutputFolder } from '../../../shared/accounts/group-files.ts';
import { groupName } from '../../../shared/accounts/groups.ts';
import { Icon } from '../../widgets/icon.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { GroupLines } from './group-lines.tsx';
import { handOffMessages } from './hand-off-messages.ts';
import type { FilePicture } from './use-file-pictures.ts';

interface GroupFileProps {
  accounts: AccountsDocument;
  group: BrandGroup;
  members: readonly SocialAccount[];
  /** Holds the folders of the groups. */
  outputFolder: string;
  picture: FilePicture | null;
  isTicked: boolean;
  /** The keyboard starts here. */
  isFirst: boolean;
  onTick: (isTicked: boolean) => void;
  children?: ReactNode;
}

/** One account group, as a place that the render can go to. */
export function GroupFile({
  accounts,
  group,
  members,
  outputFolder,
  picture,
  isTicked,
  isFirst,
  onTick,
  children,
}: GroupFileProps) {
  const t = useT();
  const name = groupName(accounts, group.id);
  const folder = groupOutputFolder(accounts, group.id, outputFolder);
  const look = picture?.template?.name ?? t(handOffMessages.thisClip);
  return (
    <li className="sv-inset">
      <label>
        {picture && <Picture picture={picture} name={name} />}
        <GroupLines name={name} members={members} folder={folder}>
          {picture && !picture.isOnScreen && (
            <span className="sv-note">{t(handOffMessages.renderNotShown, { look })}</span>
          )}
        </GroupLines>
        <input
          type="checkbox"
          className="sv-check"
          checked={isTicked}
          data-autofocus={isFirst || undefined}
          onChange={({ target }) => onTick(target.checked)}
        />
      </label>
      {picture?.still === 'failed' && (
        <p className="sv-problem" role="alert">
          {t(handOffMessages.renderFilePictureFailed)}
          <button type="button" className="btn sv-small" onClick={picture.retry}>
            {t(commonMessages.tryAgain)}
          </button>
        </p>
      )}
      {children}
    </li>
  );
}

function Picture({ picture: { still }, name }: { picture: FilePicture; name: string }) {
  const t = useT();
  if (still === undefined) {
    const making = t(handOffMessages.renderFilePictureMaking);
    return (
      <span className="sv-file-picture" role="img" aria-busy aria-label={making} title={making}>
        <span className="sv-spinner" />
      </span>
    );
  }
  return (
    <span className="sv-file-picture">
      {still === 'failed' ? (
        <Icon name="i-image" />
      ) : (
        <img src={still} alt={t(handOffMessages.renderFilePicture, { name })} />
      )}
    </span>
  );
}
