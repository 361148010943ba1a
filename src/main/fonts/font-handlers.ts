/*
 * Connects the font requests of the bridge to the functions that list and add fonts.
 */
import type { fontRequests } from '../../bridge/channels/fonts.ts';
import type { Handlers } from '../core/handlers.ts';
import { translate } from '../core/translate.ts';
import { chooseFiles } from '../media/choose-files.ts';
import { addFontFiles, FONT_EXTENSIONS } from './add-font-files.ts';
import { addGoogleFont } from './add-google-font.ts';
import { fontMessages } from './font-messages.ts';
import { loadFonts } from './fonts-document.ts';

export const fontHandlers: Handlers<keyof typeof fontRequests> = {
  listFonts: loadFonts,
  addGoogleFont: (family) => addGoogleFont(family),
  // The title and filter are translated on each request, not once at loading. The chooser's answer
  // goes straight to `addFontFiles`, which does the checking and storing.
  addFontFiles: async (window) =>
    addFontFiles(
      await chooseFiles(window, 'add-fonts', {
        pick: 'files',
        title: translate(fontMessages.addFonts),
        filters: [{ name: translate(fontMessages.fonts), extensions: FONT_EXTENSIONS }],
      }),
    ),
};
