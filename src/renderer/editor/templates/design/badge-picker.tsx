import './badge-picker.css';
import { type CSSProperties, useId, useState } from 'react';
import type { Aspect } from '../../../../shared/project/settings.ts';
import { categoriesOf, TEMPLATE_COLORS, type TemplateBadge } from '../../../../shared/templates/badge.ts';
import { CATEGORY_MAX, TEMPLATE_ICONS } from '../../../../shared/templates/template.ts';
import { TemplateMark } from '../../../templates/template-mark.tsx';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { useEditorState } from '../../controller/editor-context.ts';
import { editorMessages } from '../../words/editor-messages.ts';
import { templatePanelMessages } from '../template-panel-messages.ts';
import { templateEditorMessages } from './template-editor-messages.ts';

interface BadgePickerProps {
  badge: TemplateBadge;
  /** Stands in for an icon. */
  aspect: Aspect;
  onChange: (badge: TemplateBadge) => void;
}

/** A template's mark, as a button that opens what it can be made of. */
export function BadgePicker({ badge, aspect, onChange }: BadgePickerProps) {
  const t = useT();
  const popover = useId();
  const categories = useId();
  const [isOpen, setIsOpen] = useState(false);
  const templates = useEditorState((state) => state.templates);
  // The picker is drawn with every step of a drag in the design.
  const known = isOpen ? categoriesOf(templates) : [];
  const name = t(templateEditorMessages.templateBadge);
  const change = (part: Partial<TemplateBadge>) => onChange({ ...badge, ...part });
  return (
    <>
      <button
        type="button"
        className="sv-badge-button"
        aria-label={name}
        title={name}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        popoverTarget={popover}
      >
        <TemplateMark badge={badge} aspect={aspect} />
      </button>
      {/* It holds the keyboard while it is open, so that Escape closes it and does nothing else. */}
      <div
        id={popover}
        popover="auto"
        role="dialog"
        tabIndex={-1}
        aria-label={name}
        className="sv-badge-picker"
        onToggle={({ newState, currentTarget }) => {
          setIsOpen(newState === 'open');
          if (newState === 'open') currentTarget.focus();
        }}
      >
        <fieldset aria-label={t(editorMessages.color)} className="sv-badge-colours">
          <span className="sv-label">{t(editorMessages.color)}</span>
          {[null, ...TEMPLATE_COLORS].map((color) => (
            <button
              key={color}
              type="button"
              aria-label={color ?? t(templateEditorMessages.noTemplateColor)}
              title={color ?? t(templateEditorMessages.noTemplateColor)}
              aria-pressed={badge.color === color}
              style={{ '--own': color ?? 'transparent' } as CSSProperties}
              onClick={() => change({ color })}
            >
              {color === null && <Icon name="i-x" />}
            </button>
          ))}
        </fieldset>
        <fieldset aria-label={t(templateEditorMessages.templateIcon)} className="sv-badge-icons">
          <span className="sv-label">{t(templateEditorMessages.templateIcon)}</span>
          {[null, ...TEMPLATE_ICONS].map((icon) => (
            <button
              key={icon}
              type="button"
              aria-label={icon ?? t(templateEditorMessages.noTemplateIcon)}
              title={icon ?? t(templateEditorMessages.noTemplateIcon)}
              aria-pressed={badge.icon === icon}
              onClick={() => change({ icon })}
            >
              {icon ? <Icon name={`ph-${icon}`} /> : aspect}
            </button>
          ))}
        </fieldset>
        <label>
          <span className="sv-label">{t(templatePanelMessages.templateCategory)}</span>
          <input
            className="sv-field"
            maxLength={CATEGORY_MAX}
            list={categories}
            spellCheck={false}
            value={badge.category}
            onChange={({ target }) => change({ category: target.value })}
          />
          <datalist id={categories}>
            {known.map((category) => (
              <option key={category} value={category} />
            ))}
          </datalist>
        </label>
      </div>
    </>
  );
}
