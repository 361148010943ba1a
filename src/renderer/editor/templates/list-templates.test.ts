/*
 * Checks which templates a view lists, in what order, and which categories come with them.
 */
import { expect, test } from 'vitest';
import { sampleTemplate } from '../../../shared/templates/samples.ts';
import { ALL_TEMPLATES, listTemplates, type TemplateView } from './list-templates.ts';

/**
 * The change times are out of step with the array, so the order must come from sorting: by time
 * alone 'new' (3) would precede 'star' (2). 'Gaming' and ' gaming' differ in case and space, yet
 * have to count as one category.
 */
const templates = [
  sampleTemplate({ id: 'old', name: 'Clip of the day', category: 'Gaming', updatedAt: 1 }),
  sampleTemplate({ id: 'new', name: 'Talk', category: ' gaming', updatedAt: 3 }),
  sampleTemplate({ id: 'star', name: 'Music', category: 'Chat', favorite: true, updatedAt: 2 }),
];
const list = (view: Partial<TemplateView>, among = templates) => {
  const { listed, ...rest } = listTemplates(among, { ...ALL_TEMPLATES, ...view });
  return { ids: listed.map(({ id }) => id), ...rest };
};

test.each<[string, Partial<TemplateView>, string[]]>([
  ['favourites first, then the latest changed', {}, ['star', 'new', 'old']],
  ['part of a name in any case', { search: ' CLIP ' }, ['old']],
  ['favourites only', { favoritesOnly: true }, ['star']],
  ['a category, however it is written', { category: 'Gaming' }, ['new', 'old']],
  ['all again when the category is gone', { category: 'Sport' }, ['star', 'new', 'old']],
])('lists %s', (_, view, ids) => {
  // The categories are the same in every case because they are gathered before the view filters
  // anything.
  expect(list(view)).toMatchObject({ ids, categories: ['Chat', 'Gaming'] });
});
