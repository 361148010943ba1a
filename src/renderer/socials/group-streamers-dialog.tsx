import './social-dialog.css';
import { type FormEvent, useId, useState } from 'react';
import type { AccountsDocument, BrandGroup } from '../../shared/accounts/accounts-document.ts';
import { changeGroup, firstMember } from '../../shared/accounts/groups.ts';
import { editAccounts } from '../stores/accounts-mirror.ts';
import { Modal } from '../widgets/modal.tsx';
import { commonMessages } from '../words/common-messages.ts';
import { useT } from '../words/use-t.ts';
import { GroupFields } from './group-fields.tsx';
import { socialMessages } from './social-messages.ts';

interface GroupStreamersDialogProps {
  accounts: AccountsDocument;
  groupId: string;
  /** Opens on the streamers, not on the name. */
  toStreamers?: boolean | undefined;
  /** The group as an earlier visit to the dialog has left it. */
  typed?: BrandGroup | undefined;
  /** Leaves the dialog to design a template. */
  onNewTemplate?: ((typed: BrandGroup) => void) | undefined;
  onClose: () => void;
}

/** What several linked accounts share: their group's name, streamers, template and file names. */
export function GroupStreamersDialog({
  accounts,
  groupId,
  toStreamers,
  typed,
  onNewTemplate,
  onClose,
}: GroupStreamersDialogProps) {
  const t = useT();
  const form = useId();
  const nameId = useId();
  const [group, setGroup] = useState(() => typed ?? accounts.groups.find(({ id }) => id === groupId));
  if (!group) return null;
  const own = `@${firstMember(accounts, groupId)?.handle}`;
  const name = group.name?.trim() || null;

  const save = (event: FormEvent) => {
    event.preventDefault();
    const { streamerIds, templateId, namePattern } = group;
    editAccounts((newest) => changeGroup(newest, groupId, { name, streamerIds, templateId, namePattern }));
    onClose();
  };

  return (
    <Modal
      title={name ?? own}
      className="sv-social-dialog"
      onClose={onClose}
      footer={
        <>
          <button type="button" className="btn" onClick={onClose}>
            {t(commonMessages.cancel)}
          </button>
          <button type="submit" form={form} className="btn sv-main">
            {t(commonMessages.save)}
          </button>
        </>
      }
    >
      <form id={form} onSubmit={save}>
        <div className="sv-labelled">
          <label className="sv-label" htmlFor={nameId}>
            {t(socialMessages.groupName)}
          </label>
          <input
            id={nameId}
            className="sv-field"
            data-autofocus={!toStreamers || undefined}
            placeholder={own}
            maxLength={60}
            value={group.name ?? ''}
            onChange={(event) => setGroup({ ...group, name: event.target.value })}
          />
        </div>
        <GroupFields
          accounts={accounts}
          details={group}
          onChange={(changes) => setGroup({ ...group, ...changes })}
          groupName={name ?? own}
          toStreamers={toStreamers}
          onNewTemplate={onNewTemplate && (() => onNewTemplate(group))}
        />
      </form>
    </Modal>
  );
}
