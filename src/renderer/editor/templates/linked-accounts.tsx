/*
 * Shows a dialog with a checkbox for each account group that has members, and keeps the ticks as a
 * draft of its own. The draft starts from the groups that already carry this template's id.
 * Nothing is stored while ticking: only the save button sends the draft through linkTemplate to
 * saveAccounts, and cancelling closes without a save.
 */
import '../hand-off/groups-dialog.css';
import { useState } from 'react';
import type { AccountsDocument } from '../../../shared/accounts/accounts-document.ts';
import { groupOutputFolder } from '../../../shared/accounts/group-files.ts';
import { groupsWithMembers, linkTemplate } from '../../../shared/accounts/groups.ts';
import type { Template } from '../../../shared/templates/template.ts';
import { saveAccounts } from '../../stores/accounts-mirror.ts';
import { useSettings } from '../../stores/settings-store.ts';
import { Modal } from '../../widgets/modal.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { GroupLines } from '../hand-off/group-lines.tsx';
import { templatePanelMessages } from './template-panel-messages.ts';

interface LinkedAccountsProps {
  template: Template;
  accounts: AccountsDocument;
  onClose: () => void;
}

/** Chooses the account groups whose files get a template's look. */
export function LinkedAccounts({ template, accounts, onClose }: LinkedAccountsProps) {
  const t = useT();
  const [settings] = useSettings();
  const groups = groupsWithMembers(accounts);
  // Worked out on the first render only, so a later change of accounts leaves the ticks alone. It
  // reads all groups, not just those with members, so a linked group without a row here stays
  // ticked and is passed on when saving.
  const [ticked, setTicked] = useState<readonly string[]>(() =>
    accounts.groups.filter(({ templateId }) => templateId === template.id).map(({ id }) => id),
  );
  // Makes a new array each time and holds an id once at most: from ['a', 'b'], ticking 'a' gives
  // ['b'], and ticking it again gives ['b', 'a'].
  const tick = (id: string) =>
    setTicked(ticked.includes(id) ? ticked.filter((other) => other !== id) : [...ticked, id]);
  async function save() {
    // The dialog closes only after the save has succeeded; if it rejects, onClose is not reached
    // and the ticks stay on show.
    await saveAccounts(linkTemplate(accounts, template.id, ticked));
    onClose();
  }
  return (
    <Modal
      className="sv-groups-dialog"
      title={t(templatePanelMessages.linkedAccounts)}
      subtitle={t(templatePanelMessages.linkedGroups, { name: template.name })}
      onClose={onClose}
      footer={
        <>
          <button type="button" className="btn" onClick={onClose}>
            {t(commonMessages.cancel)}
          </button>
          <button type="button" className="btn sv-main" onClick={save}>
            {t(templatePanelMessages.saveLinks)}
          </button>
        </>
      }
    >
      {groups.length === 0 && t(templatePanelMessages.addSocialsLink)}
      <ul>
        {groups.map(({ group, members }) => (
          <li key={group.id} className="sv-inset">
            <label>
              <GroupLines
                name={`@${members[0]?.handle}`}
                members={members}
                folder={settings ? groupOutputFolder(accounts, group.id, settings.outputFolder) : ''}
              />
              <input
                type="checkbox"
                className="sv-check"
                checked={ticked.includes(group.id)}
                onChange={() => tick(group.id)}
              />
            </label>
          </li>
        ))}
      </ul>
    </Modal>
  );
}
