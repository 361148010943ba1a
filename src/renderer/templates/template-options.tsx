import type { Template } from '../../shared/templates/template.ts';
import type { DropdownOption } from '../widgets/dropdown.tsx';
import { TemplateMark } from './template-mark.tsx';

/** Templates as a drop-down list has them. */
export const templateOptions = (templates: readonly Template[]): DropdownOption<string>[] =>
  templates.map((template) => ({
    value: template.id,
    label: template.name,
    icon: <TemplateMark badge={template} aspect={template.look.aspect} />,
  }));
