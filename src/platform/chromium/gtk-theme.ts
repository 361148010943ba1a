import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

/** GTK paints a window until its first page is drawn, and takes the colour from nothing but its theme. */
const NAME = 'Plane';
/** By GTK's version, where its own dark theme lies. */
const DARK = {
  'gtk-3.0': 'resource:///org/gtk/libgtk/theme/Adwaita/gtk-contained-dark.css',
  'gtk-4.0': 'resource:///org/gtk/libgtk/theme/Default/gtk-dark.css',
};

const prefixOf = (profileFolder: string) => join(profileFolder, 'gtk');

export const gtkEnvironment = (profileFolder: string) => ({
  GTK_DATA_PREFIX: prefixOf(profileFolder),
  GTK_THEME: NAME,
});

/** Writes the dark theme with another ground. */
export async function writeGtkTheme(profileFolder: string, background: string) {
  for (const [version, dark] of Object.entries(DARK)) {
    const folder = join(prefixOf(profileFolder), 'share/themes', NAME, version);
    await mkdir(folder, { recursive: true });
    const ground = `@define-color theme_bg_color ${background};\n.background { background-color: ${background}; }`;
    await writeFile(join(folder, 'gtk.css'), `@import url("${dark}");\n${ground}\n`);
  }
}
