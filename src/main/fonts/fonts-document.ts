import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type FontsDocument, parseFontsDocument, type UserFont } from '../../shared/fonts/user-font.ts';
import { createDocument } from '../core/document.ts';
import { fontsFolder } from '../core/media-folders.ts';
import { inUserData } from '../core/user-data.ts';
import { looksLikeFont } from './looks-like-font.ts';

/** The families that the user added. */
const document = createDocument(() => inUserData('fonts.json'), parseFontsDocument);

export const loadFonts = document.load;

let turn: Promise<unknown> = Promise.resolve();

/** Adds families, each in the place of one of its name; whoever adds waits for those before, and sees what they added. */
export function addFonts(
  find: (fonts: readonly UserFont[]) => Promise<UserFont[]> | UserFont[],
): Promise<FontsDocument> {
  const next = turn.then(async () => {
    const { fonts } = await loadFonts();
    const added = await find(fonts);
    if (added.length === 0) return loadFonts();
    const kept = fonts.map((font) => added.find(({ family }) => family === font.family) ?? font);
    return document.change(() => ({ version: 1, fonts: [...new Set([...kept, ...added])] }));
  });
  turn = next.catch(() => {});
  return next;
}

/** Whether all files of a family are still there and fonts: one that isn't may be added again. */
export async function isWhole({ faces }: UserFont): Promise<boolean> {
  const files = [...new Set(faces.map(({ file }) => file))];
  const sound = await Promise.all(
    files.map((file) =>
      readFile(join(fontsFolder, file)).then(looksLikeFont, (error) => {
        console.warn('[fonts] a font file is gone:', error);
        return false;
      }),
    ),
  );
  return !sound.includes(false);
}
