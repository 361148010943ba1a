import './groups-dialog.css';
import { type FormEvent, useId, useState } from 'react';
import type { AccountsDocument } from '../../../shared/accounts/accounts-document.ts';
import { groupName, groupsWithMembers } from '../../../shared/accounts/groups.ts';
import type { AppSettings } from '../../../shared/settings/app-settings.ts';
import { useToolsWhy } from '../../frame/tools-wait.ts';
import { queueMessages } from '../../queue/queue-messages.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { useSettings } from '../../stores/settings-store.ts';
import { Modal } from '../../widgets/modal.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { GetHelp } from '../../words/get-help.tsx';
import { useT } from '../../words/use-t.ts';
import { useEditor, useEditorState, useProject } from '../controller/editor-context.ts';
import { GroupFile } from './group-file.tsx';
import { handOffMessages } from './hand-off-messages.ts';
import { lastChoice, rememberChoice } from './last-choice.ts';
import { NameField } from './name-field.tsx';
import { queueRender } from './queue-render.ts';
import { renderTargets, withTypedNames } from './render-targets.ts';
import { useFilePictures } from './use-file-pictures.ts';

/** Asks where the open clip's render goes, while the Editor wants to know. */
export function RenderDialog() {
  const isOpen = useEditorState(({ choosingRender, project }) => choosingRender && project !== null);
  const accounts = useAccounts();
  const [settings] = useSettings();
  return isOpen && accounts && settings ? <ChooseFiles accounts={accounts} settings={settings} /> : null;
}

function ChooseFiles({ accounts, settings }: { accounts: AccountsDocument; settings: AppSettings }) {
  const t = useT();
  const form = useId();
  const editor = useEditor();
  const project = useProject();
  const groups = groupsWithMembers(accounts);
  const groupIds = groups.map(({ group }) => group.id);
  const [ticked, setTicked] = useState(() => firstTicks(groups, project.streamerId));
  const [typed, setTyped] = useState<ReadonlyMap<string | null, string>>(new Map());
  const chosen = groups.length > 0 ? groupIds.filter((id) => ticked.includes(id)) : [null];
  const { pictureOf, isMaking } = useFilePictures(groupIds);
  const why = useToolsWhy(t, isMaking, ['ffmpeg']);

  const close = () => editor.set({ choosingRender: false });
  const render = (event: FormEvent) => {
    event.preventDefault();
    if (chosen.length === 0) return;
    if (groups.length > 0) rememberChoice(chosen.filter((id) => id !== null));
    void queueRender(editor, withTypedNames(renderTargets(accounts, project, chosen), typed));
  };
  const nameField = (groupId: string | null, owner: string) => (
    <NameField
      name={typed.get(groupId) ?? renderTargets(accounts, project, [groupId])[0]?.name ?? ''}
      label={t(handOffMessages.fileNameFor, { name: owner })}
      isFirst={groupId === chosen[0]}
      onChange={(name) => setTyped(new Map(typed).set(groupId, name))}
    />
  );

  return (
    <Modal
      className="sv-groups-dialog"
      title={t(handOffMessages.renderTo)}
      onClose={close}
      footer={
        <>
          <button type="button" className="btn" onClick={close}>
            {t(commonMessages.cancel)}
          </button>
          <button type="submit" form={form} className="btn sv-main" disabled={chosen.length === 0} data-autofocus>
            {chosen.length > 1 ? t(handOffMessages.renderCount, { count: chosen.length }) : t(handOffMessages.render)}
          </button>
        </>
      }
    >
      <form id={form} onSubmit={render}>
        {why && (
          <p className="sv-note" role="status">
            {why.text} {why.stopped && <GetHelp />}
          </p>
        )}
        {groups.length > 0 ? (
          <ul>
            {groups.map(({ group, members }) => (
              <GroupFile
                key={group.id}
                accounts={accounts}
                group={group}
                members={members}
                outputFolder={settings.outputFolder}
                picture={pictureOf(group.id)}
                isTicked={ticked.includes(group.id)}
                isFirst={chosen.length === 0 && group.id === groupIds[0]}
                onTick={(isTicked) =>
                  setTicked(isTicked ? [...ticked, group.id] : ticked.filter((id) => id !== group.id))
                }
              >
                {settings.nameBeforeRender &&
                  ticked.includes(group.id) &&
                  nameField(group.id, groupName(accounts, group.id))}
              </GroupFile>
            ))}
          </ul>
        ) : (
          <div className="sv-inset sv-default-file">
            <b>{t(queueMessages.defaultFolder)}</b>
            <p className="sv-note">{settings.outputFolder}</p>
            {nameField(null, t(queueMessages.defaultFolder))}
          </div>
        )}
      </form>
    </Modal>
  );
}

/** The groups that take the streamer's clips, else those of the last render. */
function firstTicks(groups: ReturnType<typeof groupsWithMembers>, streamerId: string | null): readonly string[] {
  const linked = groups.filter(({ group }) => streamerId !== null && group.streamerIds.includes(streamerId));
  return linked.length > 0 ? linked.map(({ group }) => group.id) : lastChoice();
}
