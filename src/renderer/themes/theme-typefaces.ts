/** Loads what the themes write with, so that a change of theme shows no other face first. */
export const loadThemeTypefaces = () =>
  Promise.allSettled(
    ['400 16px "Cal Sans"', '400 16px "Inter Medium"', '400 16px "Geist Variable"'].flatMap((font) => [
      document.fonts.load(font, 'Aa'),
      document.fonts.load(font, 'ğş'),
    ]),
  );

/** The longest that the first words wait for their typeface, in milliseconds. */
const FACE_LIMIT_MS = 300;

/** Settles once the theme that is drawn has its typefaces, or after a moment without them. */
export function typefacesInUse(): Promise<unknown> {
  const look = getComputedStyle(document.documentElement);
  const faces = ['--font-text', '--font-heading'].map((family) =>
    document.fonts.load(`16px ${look.getPropertyValue(family)}`),
  );
  return Promise.race([Promise.allSettled(faces), new Promise((resolve) => setTimeout(resolve, FACE_LIMIT_MS))]);
}
