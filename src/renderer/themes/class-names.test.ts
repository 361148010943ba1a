/*
 * Reads the stylesheets of the parent folder's tree as plain text and compares the class names in
 * them, so that a clash between two sheets fails here.
 */
import { expect, test } from 'vitest';

const sheets = import.meta.glob<string>('../**/*.css', { query: '?raw', import: 'default', eager: true });

/** The classes that a sheet draws by themselves, whatever is around them. */
function ownClasses(css: string) {
  const rules = css.startsWith('@layer') ? css.replaceAll('\n  ', '\n') : css;
  // A line such as ".a .b {" doesn't match, and the set counts a class once per sheet.
  return [...new Set([...rules.matchAll(/^(\.[\w-]+)(?: \{|,)$/gm)].map(([, name = '']) => name))];
}

test('no two screens draw one class', () => {
  const names = Object.values(sheets).flatMap(ownClasses);
  // Without this, a glob or pattern that finds nothing would pass the test below.
  expect(names.length).toBeGreaterThan(100);
  expect(names.filter((name, place) => names.indexOf(name) !== place)).toEqual([]);
});

const SCREENS = ['editor', 'home', 'queue', 'settings', 'setup', 'sign-in', 'socials', 'viewer'];

test("no screen's look lies over a class of another screen", () => {
  const screens = SCREENS.map((screen) => {
    const css = Object.entries(sheets).flatMap(([path, sheet]) => (path.startsWith(`../${screen}/`) ? sheet : []));
    return { own: css.flatMap(ownClasses), used: new Set(css.join('\n').match(/\.sv-[\w-]+/g)) };
  });
  const drawnOver = screens.flatMap(({ own }, index) =>
    own.filter((name) => screens.some(({ used }, other) => other !== index && used.has(name))),
  );
  expect(drawnOver).toEqual([]);
});
