import { type ComponentProps, type MouseEvent, memo, useState } from 'react';
import { flushSync } from 'react-dom';
import type { Template } from '../../../shared/templates/template.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { TemplateMark } from '../../templates/template-mark.tsx';
import { onFirstClick } from '../../widgets/double-clicks.ts';
import { Icon } from '../../widgets/icon.tsx';
import { RenameField, useRenaming } from '../../widgets/rename-field.tsx';
import { useT } from '../../words/use-t.ts';
import { useEditor } from '../controller/editor-context.ts';
import { editorMessages } from '../words/editor-messages.ts';
import { changeTemplates, TEMPLATE_NAME_MAX } from './change-templates.ts';
import { templatePanelMessages } from './template-panel-messages.ts';

interface TemplateRowProps {
  template: Template;
  /** The clip wears it. */
  isApplied: boolean;
  /** How many account groups render with it. */
  linked: number;
  onLink: (template: Template) => void;
  /** A press on the name, or null for a second one, which takes the first back where it can. */
  onName: (template: Template | null) => void;
}

/** One template: a press puts it on the clip. What else can be done with it shows while the row is meant. */
export const TemplateRow = memo(function TemplateRow({
  template,
  isApplied,
  linked,
  onLink,
  onName,
}: TemplateRowProps) {
  const t = useT();
  const editor = useEditor();
  // Of hundreds of rows, most are never pointed at.
  const [isMeant, setIsMeant] = useState(false);
  const { isRenaming, takesKeyboard, rename: openField, endRenaming } = useRenaming();
  const { id, name, favorite, icon, look } = template;
  const details = detailsOf(t, template, linked);
  const spoken = [t(templatePanelMessages.applyNamed, { name }), ...details, ...(icon ? [] : [look.aspect])].join(', ');

  const press = ({ detail, target }: MouseEvent) => {
    const isOnName = target instanceof Element && target.closest('b') !== null;
    if (detail === 1 && isOnName) onName(template);
    else if (detail < 2) void editor.applyTemplate(template);
    else if (isOnName) rename();
  };
  const rename = () => {
    onName(null);
    openField();
  };
  const endNaming = (text: string | null, byKey: boolean) => {
    endRenaming(byKey);
    if (text && text !== name) void changeTemplates(strovia.updateTemplate(id, { name: text }));
  };
  const mark = <TemplateMark badge={template} aspect={look.aspect} />;
  return (
    <li
      className={favorite ? 'sv-template sv-favorite' : 'sv-template'}
      // At once: a quick press comes with the pointer.
      onPointerEnter={() => flushSync(() => setIsMeant(true))}
      onFocus={() => setIsMeant(true)}
    >
      {isRenaming ? (
        <div className="sv-template-face">
          {mark}
          <RenameField
            label={t(templatePanelMessages.templateName)}
            name={name}
            maxLength={TEMPLATE_NAME_MAX}
            onDone={endNaming}
          />
        </div>
      ) : (
        <button
          type="button"
          className="sv-template-face"
          title={t(templatePanelMessages.applyTemplate)}
          aria-label={spoken}
          aria-current={isApplied}
          // biome-ignore lint/a11y/noAutofocus: the name's field had the keyboard, and this takes its place
          autoFocus={takesKeyboard}
          onClick={press}
          onKeyDown={({ key }) => key === 'F2' && rename()}
        >
          {mark}
          <span>
            <b>{name}</b>
            <small>
              <i style={{ background: look.captionColor }} />
              {details.join(' · ')}
            </small>
          </span>
          {isApplied && <Icon name="i-check" />}
        </button>
      )}
      {isMeant && <Tools template={template} onLink={onLink} />}
    </li>
  );
});

/** What else can be done with a template. */
function Tools({ template, onLink }: Pick<TemplateRowProps, 'template' | 'onLink'>) {
  const t = useT();
  const { designAnew } = useEditor();
  const { id, favorite } = template;
  const tool = (icon: string, label: string, run: () => void, more?: ComponentProps<'button'>) => (
    <button type="button" title={label} aria-label={label} onClick={onFirstClick(run)} {...more}>
      <Icon name={icon} />
    </button>
  );
  return (
    <span className="sv-row-actions sv-template-tools">
      {tool(
        'i-star',
        t(templatePanelMessages[favorite ? 'removeFavorite' : 'addFavorite']),
        () => changeTemplates(strovia.updateTemplate(id, { favorite: !favorite })),
        { 'aria-pressed': favorite },
      )}
      {tool('i-users', t(templatePanelMessages.linkedAccounts), () => onLink(template))}
      {tool('i-copy', t(templatePanelMessages.duplicateTemplate), () => changeTemplates(strovia.duplicateTemplate(id)))}
      {tool('i-type', t(templatePanelMessages.editTemplate), () => designAnew(template))}
      {tool('i-trash', t(templatePanelMessages.deleteTemplate), () => changeTemplates(strovia.deleteTemplate(id)), {
        className: 'sv-danger',
      })}
    </span>
  );
}

/** What tells a template from others; without an icon, its mark shows the aspect. */
function detailsOf(t: Translator, { icon, look, category }: Template, linked: number): string[] {
  const parts = [
    icon && look.aspect,
    look.fill === 'blur' ? t(editorMessages.blur) : t(editorMessages.color),
    `${look.captionSize}px`,
    category.trim(),
    linked > 0 && t(templatePanelMessages.linkedCount, { count: linked }),
  ];
  return parts.filter((part): part is string => Boolean(part));
}
