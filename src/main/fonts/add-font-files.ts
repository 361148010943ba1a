import { randomUUID } from 'node:crypto';
import { readFile, writeFile } from 'node:fs/promises';
import { basename, extname, join } from 'node:path';
import type { AddedFontFiles } from '../../bridge/channels/fonts.ts';
import type { UserFont } from '../../shared/fonts/user-font.ts';
import { fontsFolder } from '../core/media-folders.ts';
import { ensureFolder } from '../tools/own-temp.ts';
import { addFonts, isWhole } from './fonts-document.ts';
import { looksLikeFont } from './looks-like-font.ts';

export const FONT_EXTENSIONS = ['otf', 'ttf', 'woff', 'woff2'];

/** Adds one family for each file, called after it. Families that are there already are left as they are, unless a file of theirs is lost. */
export async function addFontFiles(paths: readonly string[]): Promise<AddedFontFiles> {
  const broken: string[] = [];
  const added: UserFont[] = [];
  const fonts = await addFonts(async (known) => {
    await ensureFolder(fontsFolder);
    for (const path of paths) {
      const extension = extname(path).toLowerCase();
      const family = familyFromFileName(basename(path));
      if (!FONT_EXTENSIONS.includes(extension.slice(1)) || family === '') continue;
      const there = [...added, ...known].find((font) => font.family === family);
      if (there && (await isWhole(there))) continue;
      const bytes = await readFile(path);
      if (!looksLikeFont(bytes)) {
        broken.push(basename(path));
        continue;
      }
      const file = `${randomUUID()}${extension}`;
      await writeFile(join(fontsFolder, file), bytes);
      added.push({ family, source: 'upload', faces: [{ file, weight: 400, unicodeRange: null }] });
    }
    return added;
  });
  return { fonts, broken, added: added.length };
}

/** Without what would end the name in a stylesheet or in the style line of a subtitle file. */
export const familyFromFileName = (name: string): string =>
  name
    .slice(0, name.length - extname(name).length)
    .replace(/[\s\p{Cc}\-_,"'\\]+/gu, ' ')
    .trim();
