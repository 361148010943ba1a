import type { FontsDocument } from '../../../shared/fonts/user-font.ts';
import { pageAddress } from '../../../shared/page-address.ts';
import { mirror } from '../../stores/mirror.ts';
import { useStore } from '../../stores/store.ts';

const registered = new Set<string>();

/** Lets the page write in these fonts. No file is read before something is written in it. */
function register({ fonts }: FontsDocument) {
  for (const { family, faces } of fonts) {
    // Above it the browser would thicken letters by itself, until those of a heavy font run together.
    const heaviest = Math.max(...faces.map(({ weight }) => weight));
    for (const { file, weight, unicodeRange } of faces) {
      if (registered.has(file)) continue;
      registered.add(file);
      const address = pageAddress(`strovia-media://font/${file}`);
      const range = unicodeRange === null ? {} : { unicodeRange };
      const weights = weight === heaviest ? `${weight} 1000` : String(weight);
      document.fonts.add(new FontFace(family, `url("${address}")`, { weight: weights, ...range }));
    }
  }
}

/** Only this page's own requests change the user's fonts. */
const store = mirror<FontsDocument>(
  () => {},
  () => strovia.listFonts(),
  register,
);

/** The fonts that the user added; null until they are known. */
export const useUserFonts = () => useStore(store);

/** Takes the document that the main process answered to a change. */
export const showUserFonts = store.emit;

let reading: Promise<void> | undefined;

/** Settles once texts can be written in the user's fonts, also when nothing on screen has asked for them yet. */
export async function userFontsReady() {
  if (store.current() !== null) return;
  reading ??= strovia
    .listFonts()
    .then(store.emit)
    .finally(() => {
      reading = undefined;
    });
  await reading;
}

const BUILT_IN_FONTS = ['Inter', 'Arial', 'Impact'];

/** The families that texts can be written in, the user's own last. */
export const useFontFamilies = (): string[] => [
  ...BUILT_IN_FONTS,
  ...(useUserFonts()?.fonts ?? []).map(({ family }) => family),
];
