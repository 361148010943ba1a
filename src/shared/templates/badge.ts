import type { Template } from './template.ts';

/** How the templates panel marks a template. */
export type TemplateBadge = Pick<Template, 'color' | 'icon' | 'category'>;

export const NO_BADGE: TemplateBadge = { color: null, icon: null, category: '' };

/** The colours offered; a stored one can be any other. */
export const TEMPLATE_COLORS = [
  '#38bdf8',
  '#34d399',
  '#facc15',
  '#fb923c',
  '#f87171',
  '#f472b6',
  '#a78bfa',
  '#a3a3a3',
] as const;

export function badgeOf({ color, icon, category }: TemplateBadge): TemplateBadge {
  return { color, icon, category };
}

export function sameBadge(one: TemplateBadge, other: TemplateBadge): boolean {
  return one.color === other.color && one.icon === other.icon && one.category.trim() === other.category.trim();
}

/** The categories in use, sorted; of several that differ in case only, the first one met. */
export function categoriesOf(templates: readonly Pick<Template, 'category'>[]): string[] {
  const met = new Map<string, string>();
  for (const { category } of templates) {
    const name = category.trim();
    if (name !== '' && !met.has(name.toLowerCase())) met.set(name.toLowerCase(), name);
  }
  return [...met.values()].sort((one, other) => one.localeCompare(other));
}
