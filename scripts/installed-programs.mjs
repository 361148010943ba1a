// Lets strovia.cmd find what winget has installed, which stands on the PATH of new windows alone: winget makes links to
// programs for administrators, and has a folder of its own for each where others use it.

import { existsSync, readdirSync } from 'node:fs';
import { delimiter, dirname, join } from 'node:path';

export function findInstalledPrograms() {
  const { PATH = '', LOCALAPPDATA = '', ProgramFiles = '' } = process.env;
  const packages = join(LOCALAPPDATA, 'Microsoft', 'WinGet', 'Packages');
  const files = existsSync(packages) ? readdirSync(packages, { recursive: true }) : [];
  const programs = files.filter((file) => /(^|\\)(ffmpeg|yt-dlp|deno)\.exe$/i.test(file));
  const folders = [
    ...PATH.split(delimiter),
    join(LOCALAPPDATA, 'Microsoft', 'WinGet', 'Links'),
    join(LOCALAPPDATA, 'Programs', 'Streamlink', 'bin'),
    join(ProgramFiles, 'Streamlink', 'bin'),
    ...programs.map((program) => join(packages, dirname(program))),
  ];
  process.env.PATH = [...new Set(folders)].join(delimiter);
}

findInstalledPrograms();
