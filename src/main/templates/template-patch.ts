import { z } from 'zod';
import { ColorField } from '../../shared/project/fields.ts';
import { isRecord } from '../../shared/repair.ts';
import { CATEGORY_MAX, TEMPLATE_ICONS, type Template } from '../../shared/templates/template.ts';

/** What can be changed of a template without designing it anew. */
export type TemplatePatch = Partial<Pick<Template, 'name' | 'favorite' | 'color' | 'icon' | 'category'>>;

const patchFields = {
  name: z.string().trim().min(1),
  favorite: z.boolean(),
  color: ColorField.nullable(),
  icon: z.enum(TEMPLATE_ICONS).nullable(),
  // Half an emoji at the end would be no character at all.
  category: z.string().transform((text) =>
    text
      .trim()
      .slice(0, CATEGORY_MAX)
      .replace(/[\uD800-\uDBFF]$/, ''),
  ),
};

/** The fields that are sound; the others stay as they are. */
export function templatePatch(value: unknown): TemplatePatch {
  const given = isRecord(value) ? value : {};
  const fields = Object.entries(patchFields).flatMap(([key, rule]) => {
    const read = z.safeParse(rule as z.ZodType, given[key]);
    return read.success ? [[key, read.data]] : [];
  });
  return Object.fromEntries(fields);
}
