import { existsSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';

/** What ships with the application lies beside its source, and beside what is built from that. */
function findResources(folder: string): string {
  const resources = join(folder, 'resources');
  return existsSync(resources) || dirname(folder) === folder ? resources : findResources(dirname(folder));
}

export const resourcesFolder = findResources(import.meta.dirname);

export const fontsResourceFolder = join(resourcesFolder, 'fonts');
export const facecamResourceFolder = join(resourcesFolder, 'facecam');
/** One SVG picture for each emoji, from the package that brings them; resources/emoji has their licence. */
export const emojiFolder = join(dirname(createRequire(import.meta.url).resolve('@discordapp/twemoji')), 'svg');
