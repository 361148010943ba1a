import { randomUUID } from 'node:crypto';
import {
  CaptionLookSchema,
  type CaptionStyle,
  CaptionStyleSchema,
  type CaptionStylesDocument,
} from '../../shared/looks/caption-look.ts';
import { captionLook, type ProjectSettings } from '../../shared/project/settings.ts';
import type { Handlers } from '../core/handlers.ts';
import { keepDamaged, readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { inUserData } from '../core/user-data.ts';

/** The caption looks that the user saved under a name, the newest first. Read on first use. */
let styles: readonly CaptionStyle[] | null = null;

const file = () => inUserData('caption-styles.json');

async function readCaptionStyles(): Promise<readonly CaptionStyle[]> {
  if (styles) return styles;
  const raw = await readJsonFile(file());
  const stored = typeof raw === 'object' && raw && 'styles' in raw && Array.isArray(raw.styles) ? raw.styles : [];
  const sound = stored.map((entry) => CaptionStyleSchema.safeParse(entry).data).filter((style) => style !== undefined);
  if (sound.length < stored.length) await keepDamaged(file());
  // Whoever read it first may have changed it since.
  styles ??= sound;
  return styles;
}

const asDocument = (list: readonly CaptionStyle[]): CaptionStylesDocument => ({ version: 1, styles: [...list] });

async function change(
  edit: (list: readonly CaptionStyle[]) => readonly CaptionStyle[],
): Promise<CaptionStylesDocument> {
  await readCaptionStyles();
  styles = edit(styles ?? []);
  const document = asDocument(styles);
  await writeJsonFile(file(), document);
  return document;
}

/** The schema also holds the captions where they can be seen. */
const lookOf = (settings: ProjectSettings) => CaptionLookSchema.parse(captionLook(settings));

export const captionStyleHandlers: Handlers<
  'listCaptionStyles' | 'saveCaptionStyle' | 'updateCaptionStyle' | 'deleteCaptionStyle'
> = {
  listCaptionStyles: async () => asDocument(await readCaptionStyles()),
  saveCaptionStyle: (name, settings) =>
    change((list) => [{ id: randomUUID(), name, updatedAt: Date.now(), look: lookOf(settings) }, ...list]),
  updateCaptionStyle: (id, { name, settings }) =>
    change((list) =>
      list.map((style) => {
        if (style.id !== id) return style;
        const look = settings ? lookOf(settings) : style.look;
        return { ...style, name: name ?? style.name, look, updatedAt: Date.now() };
      }),
    ),
  deleteCaptionStyle: (id) => change((list) => list.filter((style) => style.id !== id)),
};
