import { type FontsDocument, parseFontsDocument, type UserFont } from '../../shared/fonts/user-font.ts';
import { createDocument } from '../core/document.ts';
import { inUserData } from '../core/user-data.ts';

/** The families that the user added. */
const document = createDocument(() => inUserData('fonts.json'), parseFontsDocument);

export const loadFonts = document.load;

let turn: Promise<unknown> = Promise.resolve();

/** Adds families to the document; whoever adds waits for those before, and sees what they added. */
export function addFonts(
  find: (fonts: readonly UserFont[]) => Promise<UserFont[]> | UserFont[],
): Promise<FontsDocument> {
  const next = turn.then(async () => {
    const { fonts } = await loadFonts();
    const added = await find(fonts);
    if (added.length === 0) return loadFonts();
    return document.change(() => ({ version: 1, fonts: [...fonts, ...added] }));
  });
  turn = next.catch(() => {});
  return next;
}
