/*
 * Lets the user pick a template, no template or, where the caller allows it, the making of a new
 * one. All three are entries of one drop-down list, and the picked value decides which callback
 * runs.
 */
import type { Template } from '../../shared/templates/template.ts';
import { templateMessages } from '../../shared/templates/template-messages.ts';
import { Dropdown } from '../widgets/dropdown.tsx';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { templateOptions } from './template-options.tsx';

interface TemplateMenuProps {
  templates: readonly Template[];
  label: string;
  /** null: none. */
  value: string | null;
  /**
   * Gets a template's id, or null for none; the entry for a new one goes to onNew instead.
   */
  onChange: (templateId: string | null) => void;
  /** Adds a last entry that makes a new one. */
  onNew?: (() => void) | undefined;
}

/** No template has this id. */
const NEW = 'new';

/** One of the user's templates, or none. */
export function TemplateMenu({ templates, label, value, onChange, onNew }: TemplateMenuProps) {
  const t = useT();
  // Serves both as the placeholder and as the label of the null entry, so the two read alike.
  const none = t(templateMessages.noTemplate);
  return (
    <Dropdown<string | null>
      label={label}
      placeholder={none}
      value={value}
      options={[
        { value: null, label: none },
        ...templateOptions(templates),
        ...(onNew ? [{ value: NEW, label: t(templateMessages.newTemplate), icon: <NewMark /> }] : []),
      ]}
      onChange={(picked) => (picked === NEW ? onNew?.() : onChange(picked))}
    />
  );
}

/**
 * Shares its class with TemplateMark, whose styles arrive through template-options.tsx.
 */
const NewMark = () => (
  <span className="sv-template-mark">
    <Icon name="i-plus" />
  </span>
);
