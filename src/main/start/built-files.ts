import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { channelNames } from '../../bridge/channels.ts';

/** The build puts the page and its start script beside the folder of the main process. */
const built = join(import.meta.dirname, '..');

export const pageFolder = join(built, 'page');

/** The script that gives the page its `strovia` object. The page itself never sees the names of the channels. */
export async function startScript(): Promise<string> {
  const script = await readFile(join(built, 'preload', 'preload.js'), 'utf8');
  return `(() => { const CHANNELS = ${JSON.stringify(channelNames())};\n${script}\n})();`;
}
