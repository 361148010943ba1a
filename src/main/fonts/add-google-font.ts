/*
 * Turns a typed name into a stored Google Fonts family. The name is validated and looked up among
 * the user's fonts, and the network is asked only when the family is missing or one of its files
 * is damaged. The stylesheet is then read with regular expressions into Latin faces, their files
 * are downloaded, and `addFonts` stores the result. Files are written before the document names
 * them, so a failed download leaves the stored list as it was.
 */
import { randomUUID } from 'node:crypto';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { AddedGoogleFont } from '../../bridge/channels/fonts.ts';
import { googleFontFile, googleFontStyles, validFamily } from '../../shared/fonts/google-fonts.ts';
import { type FontFace, familyNamed } from '../../shared/fonts/user-font.ts';
import { fontsFolder } from '../core/media-folders.ts';
import { translate } from '../core/translate.ts';
import { ensureFolder } from '../tools/own-temp.ts';
import { fontMessages } from './font-messages.ts';
import { addFonts, isWhole, loadFonts } from './fonts-document.ts';

/**
 * Kept apart from `SWAP` so that the second request can leave the weights out and get the family's
 * default.
 */
const WEIGHTS = ':wght@400;500;600;700;800;900';
const SWAP = '&display=swap';
const SUBSETS = ['latin', 'latin-ext'];
/** To a browser like this one the stylesheet names WOFF2 files, one for each part of the alphabet. */
const BROWSER = 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Safari/537.36';
/**
 * Each request has its own limit, which also covers reading the body: a file still arriving after
 * ten seconds ends in the `unreachable` message.
 */
const ANSWER_MS = 10_000;

const ask = (address: string) =>
  fetch(address, { headers: { 'User-Agent': BROWSER }, signal: AbortSignal.timeout(ANSWER_MS) });

export async function addGoogleFont(typed: string): Promise<AddedGoogleFont> {
  const refuse = (message: string) => ({ ok: false, message }) as const;
  const family = validFamily(typed);
  if (family === undefined) return refuse(translate(fontMessages.typeFamily));
  const document = await loadFonts();
  const there = familyNamed(document.fonts, family);
  // A family with a lost or damaged file goes on and is downloaded anew.
  if (there && (await isWhole(there))) return { ok: true, fonts: document };

  try {
    let answer = await ask(googleFontStyles(family, WEIGHTS + SWAP));
    // Families without all of these weights may be refused, but not in their regular one.
    if (answer.status === 400) answer = await ask(googleFontStyles(family, SWAP));
    if (!answer.ok) return refuse(translate(fontMessages.noFamily, { family }));
    const styles = await answer.text();
    const found = googleFontFaces(styles);
    if (found.length === 0) return refuse(translate(fontMessages.noLatin, { family }));
    // The stylesheet's spelling wins over the typed one, so `open   sans` is stored as `Open
    // Sans`.
    const name = /font-family:\s*'([^']+)'/.exec(styles)?.[1] ?? family;
    const faces = await downloadFaces(found);
    const fonts = await addFonts(async (known) => {
      // Looked up again, because another request may have stored the family during the download;
      // an empty list then changes nothing.
      const added = known.find((font) => font.family === name);
      return added && (await isWhole(added)) ? [] : [{ family: name, source: 'google', faces }];
    });
    return { ok: true, fonts };
  } catch (error) {
    console.warn(`[fonts] couldn't add ${family} from Google Fonts:`, error);
    return refuse(translate(fontMessages.unreachable));
  }
}

interface FoundFace extends Omit<FontFace, 'file'> {
  address: string;
}

/** The faces with Latin letters. Each rule of the stylesheet follows a comment that names its part of the alphabet. */
function googleFontFaces(styles: string): FoundFace[] {
  return [...styles.matchAll(/\/\*\s*([\w-]+)\s*\*\/\s*@font-face\s*\{([^}]*)\}/g)].flatMap(
    ([, subset = '', rule = '']) => {
      const address = googleFontFile(rule);
      if (!SUBSETS.includes(subset) || !address) return [];
      // A rule without a weight counts as 400, and one without a range gets null.
      const weight = Number(/font-weight:\s*(\d+)/.exec(rule)?.[1] ?? 400);
      return [{ address, weight, unicodeRange: /unicode-range:\s*([^;]+)/.exec(rule)?.[1]?.trim() ?? null }];
    },
  );
}

/** Weights often share a file, which is then fetched once. */
async function downloadFaces(found: readonly FoundFace[]): Promise<FontFace[]> {
  await ensureFolder(fontsFolder);
  const files = new Map<string, string>();
  for (const { address } of found) {
    if (files.has(address)) continue;
    const answer = await ask(address);
    // One refused file gives up the whole family, so no face is stored without its file.
    if (!answer.ok) throw new Error(`A font file was refused: ${answer.status}`);
    const file = `${randomUUID()}.woff2`;
    await writeFile(join(fontsFolder, file), new Uint8Array(await answer.arrayBuffer()));
    files.set(address, file);
  }
  // Each address has a file by now, since a failure would have thrown; the empty string only
  // satisfies the type.
  return found.map(({ address, ...face }) => ({ file: files.get(address) ?? '', ...face }));
}
