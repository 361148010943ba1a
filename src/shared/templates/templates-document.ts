import { recordsIn, type Understood } from '../repair.ts';
import { type Template, TemplateSchema } from './template.ts';

/** All templates, in the user's order. */
export interface TemplatesDocument {
  version: 1;
  templates: Template[];
}

/** Leaves out the templates that cannot be read. */
export function parseTemplatesDocument(stored: unknown): Understood<TemplatesDocument> {
  const { value: templates, isWhole } = recordsIn(stored, 'templates', TemplateSchema);
  return { value: { version: 1, templates }, isWhole };
}
