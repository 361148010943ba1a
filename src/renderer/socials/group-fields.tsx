import { useId } from 'react';
import type { AccountsDocument } from '../../shared/accounts/accounts-document.ts';
import type { GroupDetails } from '../../shared/accounts/socials.ts';
import { templateMessages } from '../../shared/templates/template-messages.ts';
import { useTemplates } from '../stores/templates-mirror.ts';
import { StreamerChecklist } from '../streamers/streamer-checklist.tsx';
import { TemplateMenu } from '../templates/template-menu.tsx';
import { commonMessages } from '../words/common-messages.ts';
import { useT } from '../words/use-t.ts';
import { NamePatternField } from './name-pattern-field.tsx';
import { socialMessages } from './social-messages.ts';

interface GroupFieldsProps {
  accounts: AccountsDocument;
  details: GroupDetails;
  onChange: (changes: Partial<GroupDetails>) => void;
  /** What "{group}" stands for. */
  groupName: string;
  toStreamers?: boolean | undefined;
  onNewTemplate?: (() => void) | undefined;
}

/** Which clips the accounts of a group get, and how their files look and are named. */
export function GroupFields({ accounts, details, onChange, groupName, toStreamers, onNewTemplate }: GroupFieldsProps) {
  const t = useT();
  const names = useId();
  const templates = useTemplates()?.templates ?? [];
  const { streamers } = accounts;
  const { streamerIds, templateId, namePattern } = details;
  const sample = streamers.find(({ id }) => streamerIds.includes(id)) ?? streamers[0];
  const areAllPicked = streamers.every(({ id }) => streamerIds.includes(id));
  return (
    <>
      {streamers.length > 0 && (
        <fieldset className="sv-labelled sv-clips-of">
          <legend className="sv-label">{t(socialMessages.clipsOf)}</legend>
          {streamers.length > 1 && (
            <button
              type="button"
              className="btn sv-quiet sv-small"
              onClick={() => onChange({ streamerIds: areAllPicked ? [] : streamers.map(({ id }) => id) })}
            >
              {t(areAllPicked ? commonMessages.unselectAll : commonMessages.selectAll)}
            </button>
          )}
          <StreamerChecklist
            streamers={streamers}
            picked={streamerIds}
            onChange={(picked) => onChange({ streamerIds: picked })}
            autoFocus={toStreamers}
          />
        </fieldset>
      )}
      {(templates.length > 0 || onNewTemplate) && (
        <div className="sv-labelled">
          <span className="sv-label">{t(templateMessages.template)}</span>
          <TemplateMenu
            templates={templates}
            label={t(templateMessages.template)}
            value={templateId}
            onChange={(id) => onChange({ templateId: id })}
            onNew={onNewTemplate}
          />
        </div>
      )}
      <div className="sv-labelled">
        <label className="sv-label" htmlFor={names}>
          {t(socialMessages.fileNames)}
        </label>
        <NamePatternField
          id={names}
          value={namePattern}
          onChange={(pattern) => onChange({ namePattern: pattern })}
          sample={{ streamer: sample?.name ?? '', group: groupName }}
        />
      </div>
    </>
  );
}
