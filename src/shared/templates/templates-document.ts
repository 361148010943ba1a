import { isRecord } from '../settings/repair.ts';
import { type Template, TemplateSchema } from './template.ts';

/** All templates, in the user's order. */
export interface TemplatesDocument {
  version: 1;
  templates: Template[];
}

/** Leaves out the templates that cannot be read. */
export function parseTemplatesDocument(value: unknown): TemplatesDocument {
  const stored = isRecord(value) && Array.isArray(value.templates) ? value.templates : [];
  const templates = stored.map((entry) => TemplateSchema.safeParse(entry).data).filter((entry) => entry !== undefined);
  return { version: 1, templates };
}
