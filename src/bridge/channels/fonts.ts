import type { FontsDocument } from '../../shared/fonts/user-font.ts';
import { request } from '../channel.ts';
import { Text } from '../checks.ts';

export interface AddedFontFiles {
  readonly fonts: FontsDocument;
  /** The names of the files that are no sound fonts. */
  readonly broken: readonly string[];
  /** How many families are new. */
  readonly added: number;
}
export type AddedGoogleFont = { readonly ok: true; readonly fonts: FontsDocument } | { ok: false; message: string };

export const fontRequests = {
  listFonts: request<() => FontsDocument>('fonts:list', [], { beforeSignIn: true }),
  addFontFiles: request<() => AddedFontFiles>('fonts:addFiles', []),
  addGoogleFont: request<(family: string) => AddedGoogleFont>('fonts:addGoogle', [Text.catch('')]),
};
