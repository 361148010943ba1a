import { expect, test } from 'vitest';

const sheets = import.meta.glob<string>('../**/*.css', { query: '?raw', import: 'default', eager: true });

/** The classes that a sheet draws by themselves, whatever is around them. */
function ownClasses(css: string) {
  const rules = css.startsWith('@layer') ? css.replaceAll('\n  ', '\n') : css;
  return [...new Set([...rules.matchAll(/^(\.[\w-]+)(?: \{|,)$/gm)].map(([, name]) => name))];
}

test('no two screens draw one class', () => {
  const names = Object.values(sheets).flatMap(ownClasses);
  expect(names.length).toBeGreaterThan(100);
  expect(names.filter((name, place) => names.indexOf(name) !== place)).toEqual([]);
});
