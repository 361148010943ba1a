import { type FontsDocument, type UserFont, UserFontSchema } from '../../shared/fonts/user-font.ts';
import { keepDamaged, readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { inUserData } from '../core/user-data.ts';

/** The families that the user added. Read on first use. */
let current: FontsDocument | null = null;

const file = () => inUserData('fonts.json');

export async function loadFonts(): Promise<FontsDocument> {
  if (current) return current;
  const raw = await readJsonFile(file());
  const stored = typeof raw === 'object' && raw && 'fonts' in raw && Array.isArray(raw.fonts) ? raw.fonts : [];
  const fonts = stored.map((entry) => UserFontSchema.safeParse(entry).data).filter((font) => font !== undefined);
  if (fonts.length < stored.length) await keepDamaged(file());
  // Whoever read it first may have changed it since.
  current ??= { version: 1, fonts };
  return current;
}

let turn: Promise<unknown> = Promise.resolve();

/** Adds families to the document; whoever adds waits for those before, and sees what they added. */
export function addFonts(
  find: (fonts: readonly UserFont[]) => Promise<UserFont[]> | UserFont[],
): Promise<FontsDocument> {
  const next = turn.then(async () => {
    const { fonts } = await loadFonts();
    const added = await find(fonts);
    if (added.length === 0) return loadFonts();
    current = { version: 1, fonts: [...fonts, ...added] };
    await writeJsonFile(file(), current);
    return current;
  });
  turn = next.catch(() => {});
  return next;
}
