import type { FontsDocument } from '../../../shared/fonts/user-font.ts';
import { pageAddress } from '../../../shared/page-address.ts';
import { mirror } from '../../stores/mirror.ts';
import { storeOf, useStore } from '../../stores/store.ts';
import { countLoad } from '../finished-loads.ts';

/** The faces that the page writes with, by all that is said of them: several weights may share one file. */
const registered = new Map<string, FontFace>();

/** Lets the page write in these fonts, and in no others. No file is read before something is written in it. */
export function register({ fonts }: FontsDocument) {
  const wanted = new Set<string>();
  for (const { family, faces } of fonts) {
    // Above it the browser would thicken letters by itself, until those of a heavy font run together.
    const heaviest = Math.max(...faces.map(({ weight }) => weight));
    for (const { file, weight, unicodeRange } of faces) {
      const key = JSON.stringify([file, weight, unicodeRange]);
      wanted.add(key);
      if (registered.has(key)) continue;
      const address = pageAddress(`strovia-media://font/${file}`);
      const range = unicodeRange === null ? {} : { unicodeRange };
      const weights = weight === heaviest ? `${weight} 1000` : String(weight);
      const face = new FontFace(family, `url("${address}")`, { weight: weights, ...range });
      registered.set(key, face);
      document.fonts.add(face);
    }
  }
  // A family whose files were lost was added anew, and what was written in it is to be drawn again.
  const lost = [...registered].filter(([key]) => !wanted.has(key));
  for (const [key, face] of lost) {
    document.fonts.delete(face);
    registered.delete(key);
  }
  if (lost.length > 0) countLoad();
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

/** Those of the system are not on every computer. */
const SYSTEM_FONTS = ['Arial', 'Impact'];
const installed = storeOf<readonly string[]>([]);
let isLookedFor = false;

async function findInstalled() {
  const found = await Promise.all(
    // The only question that the browser doesn't answer with a font that it would take instead.
    SYSTEM_FONTS.map((family) =>
      new FontFace(family, `local("${family}")`).load().then(
        () => [family],
        () => [],
      ),
    ),
  );
  installed.emit(found.flat());
}

function followInstalled(listener: () => void) {
  if (!isLookedFor) void findInstalled();
  isLookedFor = true;
  return installed.subscribe(listener);
}

/** The families that texts can be written in, the user's own last. */
export function useFontFamilies(): string[] {
  const own = useUserFonts()?.fonts ?? [];
  const ofSystem = useStore({ ...installed, subscribe: followInstalled });
  return [...new Set(['Inter', ...ofSystem, ...own.map(({ family }) => family)])];
}
