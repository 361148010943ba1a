import { categoriesOf } from '../../../shared/templates/badge.ts';
import type { Template } from '../../../shared/templates/template.ts';
import { holds } from '../../words/fold.ts';

/** What the user looks for among the templates. */
export interface TemplateView {
  search: string;
  favoritesOnly: boolean;
  category: string | null;
}

export const ALL_TEMPLATES: TemplateView = { search: '', favoritesOnly: false, category: null };

/** The templates that fit a view, favourites first and then the latest changed, and the categories there are. */
export function listTemplates(templates: readonly Template[], view: TemplateView) {
  const categories = categoriesOf(templates);
  // One that no template has any more counts for nothing, until one has it again.
  const category = view.category !== null && categories.includes(view.category) ? view.category : null;
  const listed = templates.filter(
    (template) =>
      holds(template.name, view.search) &&
      (template.favorite || !view.favoritesOnly) &&
      (category === null || template.category.trim().toLowerCase() === category.toLowerCase()),
  );
  listed.sort((one, other) => Number(other.favorite) - Number(one.favorite) || other.updatedAt - one.updatedAt);
  return { listed, categories, category };
}
