/*
 * Tries adding fonts from files and from Google Fonts against a real temporary folder, with
 * `fetch` replaced so that nothing goes over the network. The folder is made and named in the
 * environment first, then the settings are loaded from it, and it is removed at the end. The tests
 * share this folder and the stored document, so their order matters: later ones look at the last
 * family or count files from a starting number.
 */
import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { loadSettings } from '../core/settings.ts';
import { addFontFiles, familyFromFileName } from './add-font-files.ts';
import { addGoogleFont } from './add-google-font.ts';
import { loadFonts } from './fonts-document.ts';

/**
 * Hoisted code runs before the static imports, so the environment is set by the time any of those
 * modules loads. That is also why it has to import the Node modules for itself.
 */
const { folder } = await vi.hoisted(async () => {
  const { mkdtempSync } = await import('node:fs');
  const { tmpdir } = await import('node:os');
  const folder = mkdtempSync(`${tmpdir()}/strovia-fonts-`);
  process.env.STROVIA_USER_DATA = folder;
  process.env.STROVIA_SYSTEM_LANGUAGES = 'en';
  return { folder };
});

await loadSettings(join(folder, 'settings.json'), folder);

afterAll(() => rmSync(folder, { recursive: true }));

/**
 * Throws while there is no `fonts` folder, so whoever counts first needs a test before it that
 * stored a file.
 */
const onDisk = () => readdirSync(join(folder, 'fonts')).length;
const stored = () => JSON.parse(readFileSync(join(folder, 'fonts.json'), 'utf8'));

// Quotes, commas, backslashes and line breaks must not survive in a family name, and a run of
// separators becomes one space.
test.each([
  ['My-Font__Bold.TTF', 'My Font Bold'],
  ['Foo, "Bar"\\Baz\n2.otf', 'Foo Bar Baz 2'],
  ["--'.woff2", ''],
])('%j becomes the family "%s"', (file, family) => {
  expect(familyFromFileName(file)).toBe(family);
});

test('font files become families, each once, and broken ones are named', async () => {
  const sound = readFileSync(join(import.meta.dirname, '../../../resources/fonts/BebasNeue-Regular.ttf'));
  // The first two names both give the family `A b`, so only one is added. `cut.ttf` keeps its
  // header, but its tables reach past the 5000 bytes left. `notes.txt` holds a sound font and is
  // still passed over without being called broken.
  const files = { 'A-b.ttf': sound, 'A b.OTF': sound, 'cut.ttf': sound.subarray(0, 5000), 'notes.txt': sound };
  const paths = Object.entries(files).map(([name, bytes]) => {
    writeFileSync(join(folder, name), bytes);
    return join(folder, name);
  });
  const answer = await addFontFiles(paths);
  expect(answer).toMatchObject({ broken: ['cut.ttf'], added: 1 });
  expect(answer.fonts.fonts).toMatchObject([
    { family: 'A b', source: 'upload', faces: [{ weight: 400, unicodeRange: null }] },
  ]);
  expect(stored()).toEqual(answer.fonts);
  // The stored family is whole, so a second round adds nothing and leaves a single file on disk.
  expect(await addFontFiles(paths)).toMatchObject({ broken: ['cut.ttf'], added: 0 });
  expect(onDisk()).toBe(1);

  // A family whose file was lost is repaired by adding it again.
  const file = answer.fonts.fonts[0]?.faces[0]?.file ?? '';
  // The file still exists but is cut off, so this checks that `isWhole` looks at the contents and
  // not just for the name.
  writeFileSync(join(folder, 'fonts', file), sound.subarray(0, 5000));
  const repaired = await addFontFiles(paths);
  expect(repaired).toMatchObject({ added: 1, fonts: { fonts: [{ family: 'A b' }] } });
  expect(repaired.fonts.fonts).toHaveLength(1);
  // The repair takes the old entry's place and points to a newly named file.
  expect(repaired.fonts.fonts[0]?.faces[0]?.file).not.toBe(file);
});

const rule = (subset: string, weight: number, address: string) => `/* ${subset} */
@font-face {
  font-family: 'Open Sans';
  font-weight: ${weight};
  src: url(${address}) format('woff2');
  unicode-range: U+0000-00FF, U+0131;
}`;
const FILES = 'https://fonts.gstatic.com/s';

/** As much of a web font as its own lengths tell. */
const woff2 = new Uint8Array(44);
woff2.set(Buffer.from('wOF2'));
// Byte 11 ends the big-endian length at 8 to 11, making it 44, the size of the array. Bytes 12 and
// 13 make the table count 1. With less than this, `looksLikeFont` would refuse the stored file and
// the family would be downloaded again.
woff2.set([44, 0, 1], 11);

/** Google Fonts with one stylesheet; answers the addresses that were asked for. */
function serve(styles: string | null) {
  const fetched: string[] = [];
  vi.stubGlobal('fetch', async (address: string) => {
    fetched.push(address);
    if (!address.includes('/css2')) return new Response(woff2);
    // Null answers 400 to the request with weights and to the one without, so the family counts as
    // unknown.
    return new Response(styles, { status: styles === null ? 400 : 200 });
  });
  return fetched;
}
afterEach(() => vi.unstubAllGlobals());

test('a Google family keeps its Latin faces, and fetches each file once', async () => {
  const before = onDisk();
  // Of six rules, the Cyrillic one goes for its alphabet and the last for its host. The four left
  // share two addresses, which makes four faces but only two files.
  const fetched = serve(
    [
      rule('cyrillic', 400, `${FILES}/cyrillic.woff2`),
      ...[400, 700].map((weight) => rule('latin-ext', weight, `${FILES}/ext.woff2`)),
      ...[400, 700].map((weight) => rule('latin', weight, `${FILES}/latin.woff2`)),
      rule('latin', 900, 'https://elsewhere.test/latin.woff2'),
    ].join('\n'),
  );
  expect(await addGoogleFont('  open   sans ')).toMatchObject({ ok: true });
  expect(fetched).toEqual([
    'https://fonts.googleapis.com/css2?family=open+sans:wght@400;500;600;700;800;900&display=swap',
    `${FILES}/ext.woff2`,
    `${FILES}/latin.woff2`,
  ]);
  const family = (await loadFonts()).fonts.at(-1);
  expect(family).toMatchObject({ family: 'Open Sans', source: 'google' });
  expect(family?.faces.map(({ weight, unicodeRange }) => [weight, unicodeRange])).toEqual(
    [400, 700, 400, 700].map((weight) => [weight, 'U+0000-00FF, U+0131']),
  );
  expect(onDisk()).toBe(before + 2);

  // Empties the same array that the stub still pushes to, so any later request would show.
  fetched.length = 0;
  expect(await addGoogleFont('OPEN SANS')).toEqual({ ok: true, fonts: await loadFonts() });
  expect(fetched).toEqual([]);
});

test('a family that has no bold is added in its regular weight', async () => {
  vi.stubGlobal('fetch', async (address: string) => {
    // Only the first request names weights, so it is refused and the second gets the stylesheet.
    if (address.includes('wght')) return new Response(null, { status: 400 });
    return new Response(rule('latin', 400, `${FILES}/anton.woff2`).replace('Open Sans', 'Anton'));
  });
  expect(await addGoogleFont('Anton')).toMatchObject({ ok: true });
  expect((await loadFonts()).fonts.at(-1)).toMatchObject({ family: 'Anton', faces: [{ weight: 400 }] });
});

// The first name fails validation, before any request; the same null stylesheet gives the second a
// different message.
test.each([
  ['no-hyphens', null, 'Type a Google Fonts family name'],
  ['Nobody', null, 'Google Fonts has no family called “Nobody”'],
  ['Greek', rule('greek', 400, `${FILES}/greek.woff2`), '“Greek” has no Latin letters'],
])('"%s" is refused', async (family, styles, message) => {
  serve(styles);
  expect(await addGoogleFont(family)).toEqual({ ok: false, message });
});

test('without a connection the user is told to check it', async () => {
  // Swallows the one warning that the failed request is expected to log.
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('fetch failed')));
  const message = "Couldn't reach Google Fonts. Check the connection";
  expect(await addGoogleFont('Roboto')).toEqual({ ok: false, message });
});
