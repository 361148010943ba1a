import { execFile } from 'node:child_process';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { extract } from 'tar';
import { validFamily } from '../src/shared/fonts/google-fonts.ts';

/** Makes the list of Google Fonts that the fonts dialog shows, out of the package that follows them. */

const SOURCE = 'google-font-metadata@6.0.8';
const LIST = join(import.meta.dirname, '../src/renderer/text/fonts/google-fonts.csv');

/** The most used ones come first, the others by their names. */
const FIRST = ['Open Sans', 'Roboto', 'Inter', 'Google Sans', 'Lato'];
const KINDS = {
  'sans-serif': 'sans',
  serif: 'serif',
  display: 'display',
  handwriting: 'handwriting',
  monospace: 'mono',
};
const LONGEST_NAME = 30;

interface Family {
  family: string;
  category: keyof typeof KINDS;
  subsets: string[];
  variants: string[];
}

/** Only what can be added: with Latin letters, in one of the weights that are asked for. */
const canBeAdded = ({ family, subsets, variants }: Family) =>
  validFamily(family) === family &&
  family.length <= LONGEST_NAME &&
  subsets.includes('latin') &&
  variants.some((variant) => /^(regular|[5-9]00)$/.test(variant));

const folder = await mkdtemp(join(tmpdir(), 'font-catalogue-'));
try {
  const { stdout } = await promisify(execFile)('npm', ['pack', SOURCE, '--silent', '--pack-destination', folder]);
  await extract({ cwd: folder, file: join(folder, stdout.trim()) }, ['package/data/api-response.json']);
  const families: Family[] = JSON.parse(await readFile(join(folder, 'package/data/api-response.json'), 'utf8'));
  const place = ({ family }: Family) => (FIRST.includes(family) ? FIRST.indexOf(family) : FIRST.length);
  const listed = families
    .filter(canBeAdded)
    .sort((one, other) => place(one) - place(other) || one.family.localeCompare(other.family, 'en'));
  await writeFile(LIST, listed.map(({ family, category }) => `${family},${KINDS[category]}\n`).join(''));
  console.log(`${listed.length} families`);
} finally {
  await rm(folder, { recursive: true });
}
