/** Loads what the themes write with, so that a change of theme shows no other face first. */
export const loadThemeTypefaces = () =>
  Promise.allSettled(
    ['400 16px "Cal Sans"', '400 16px "Inter Medium"', '400 16px "Geist Variable"'].flatMap((font) => [
      document.fonts.load(font, 'Aa'),
      document.fonts.load(font, 'ğş'),
    ]),
  );
