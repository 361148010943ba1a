import { copyFile, mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { inflateSync } from 'node:zlib';

/**
 * Makes resources/fonts, the caption fonts that the subtitle renderer uses, out of the packages that bring them. The
 * renderer sizes letters by their OS/2 metrics for Windows, which some of these files set higher than their lines are.
 */

type Tables = Map<string, Buffer>;

/** The tables of a TrueType file, or of one packed for the web. */
function readTables(file: Buffer): Tables {
  const isPacked = file.toString('latin1', 0, 4) === 'wOFF';
  const count = file.readUInt16BE(isPacked ? 12 : 4);
  const entries = Array.from({ length: count }, (_, index): [string, Buffer] => {
    const entry = isPacked ? 44 + 20 * index : 12 + 16 * index;
    const tag = file.toString('latin1', entry, entry + 4);
    const offset = file.readUInt32BE(entry + (isPacked ? 4 : 8));
    if (!isPacked) return [tag, Buffer.from(file.subarray(offset, offset + file.readUInt32BE(entry + 12)))];
    const [packed, length] = [file.readUInt32BE(entry + 8), file.readUInt32BE(entry + 12)];
    const bytes = file.subarray(offset, offset + packed);
    return [tag, packed < length ? inflateSync(bytes) : Buffer.from(bytes)];
  });
  return new Map(entries);
}

const padded = (table: Buffer) => Buffer.concat([table, Buffer.alloc(-table.length & 3)]);

function checksum(bytes: Buffer): number {
  let sum = 0;
  for (let at = 0; at < bytes.length; at += 4) sum = (sum + bytes.readUInt32BE(at)) >>> 0;
  return sum;
}

function trueTypeFile(tables: Tables): Buffer {
  const tags = [...tables.keys()].sort();
  const power = Math.floor(Math.log2(tags.length));
  const header = Buffer.alloc(12 + 16 * tags.length);
  header.writeUInt32BE(0x00010000, 0);
  for (const [index, value] of [tags.length, 16 * 2 ** power, power, 16 * (tags.length - 2 ** power)].entries()) {
    header.writeUInt16BE(value, 4 + 2 * index);
  }
  table(tables, 'head').writeUInt32BE(0, 8);
  const parts = [header];
  let offset = header.length;
  for (const [index, tag] of tags.entries()) {
    const bytes = table(tables, tag);
    const entry = 12 + 16 * index;
    header.write(tag, entry, 'latin1');
    for (const [place, value] of [checksum(padded(bytes)), offset, bytes.length].entries()) {
      header.writeUInt32BE(value, entry + 4 + 4 * place);
    }
    parts.push(padded(bytes));
    offset += padded(bytes).length;
  }
  const file = Buffer.concat(parts);
  const head = header.readUInt32BE(12 + 16 * tags.indexOf('head') + 8);
  file.writeUInt32BE((0xb1b0afba - checksum(file)) >>> 0, head + 8);
  return file;
}

function table(tables: Tables, tag: string): Buffer {
  const found = tables.get(tag);
  if (!found) throw new Error(`The font has no table ${tag}`);
  return found;
}

function setWindowsMetrics(tables: Tables, ascent: number, descent: number) {
  table(tables, 'OS/2').writeUInt16BE(ascent, 74);
  table(tables, 'OS/2').writeUInt16BE(descent, 76);
}

/** In the table for Macs and in the typographic ones; nothing comes between the lines. */
function setLineMetrics(tables: Tables, ascent: number, descent: number) {
  for (const [tag, offset] of [
    ['hhea', 4],
    ['OS/2', 68],
  ] as const) {
    for (const [index, value] of [ascent, -descent, 0].entries())
      table(tables, tag).writeInt16BE(value, offset + 2 * index);
  }
}

/** Family, style and full name: one family for each weight, as the subtitle renderer looks it up. */
function setFamily(tables: Tables, family: string) {
  const names = [
    [1, family],
    [2, 'Regular'],
    [4, family],
    [6, family.replaceAll(' ', '')],
  ] as const;
  const texts = names.map(([, text]) => Buffer.from(text, 'utf16le').swap16());
  const header = Buffer.alloc(6 + 12 * names.length);
  header.writeUInt16BE(names.length, 2);
  header.writeUInt16BE(header.length, 4);
  let offset = 0;
  for (const [index, [id]] of names.entries()) {
    const length = texts[index]?.length ?? 0;
    // For Windows, in Unicode, in English.
    for (const [place, value] of [3, 1, 0x409, id, length, offset].entries()) {
      header.writeUInt16BE(value, 6 + 12 * index + 2 * place);
    }
    offset += length;
  }
  tables.set('name', Buffer.concat([header, ...texts]));
}

const packages = join(import.meta.dirname, '../node_modules');
const fonts = join(import.meta.dirname, '../resources/fonts');

async function make(name: string, source: string, change: (tables: Tables) => void) {
  const tables = readTables(await readFile(join(packages, source)));
  change(tables);
  await writeFile(join(fonts, name), trueTypeFile(tables));
}

const licences = [
  ['BebasNeue', '@expo-google-fonts/bebas-neue/LICENSE_FONT'],
  ['Inter', '@expo-google-fonts/inter/LICENSE_FONT'],
  ['TikTokSans', '@fontsource/tiktok-sans/LICENSE'],
] as const;

await mkdir(fonts, { recursive: true });
for (const [font, text] of licences) await copyFile(join(packages, text), join(fonts, `${font}-OFL.txt`));
await make('BebasNeue-Regular.ttf', '@expo-google-fonts/bebas-neue/400Regular/BebasNeue_400Regular.ttf', () => {});
await make('Inter-ExtraBold.ttf', '@expo-google-fonts/inter/800ExtraBold/Inter_800ExtraBold.ttf', (tables) =>
  setWindowsMetrics(tables, 1984, 494),
);
for (const script of ['latin', 'latin-ext']) {
  const source = `@fontsource/tiktok-sans/files/tiktok-sans-${script}-600-normal.woff`;
  await make(`TikTokSans-SemiBold-${script}.ttf`, source, (tables) => {
    setWindowsMetrics(tables, 920, 260);
    setLineMetrics(tables, 920, 260);
    setFamily(tables, 'TikTok Sans SemiBold');
  });
}
