import type { System } from './system.ts';

const PROGRAMS = [
  'Google\\Chrome\\Application\\chrome.exe',
  'Microsoft\\Edge\\Application\\msedge.exe',
  'BraveSoftware\\Brave-Browser\\Application\\brave.exe',
  'Chromium\\Application\\chrome.exe',
];

export const windows: System = {
  browsers: (environment) => {
    const folders = [environment.ProgramFiles, environment['ProgramFiles(x86)'], environment.LOCALAPPDATA];
    return PROGRAMS.flatMap((program) => folders.flatMap((folder) => (folder ? [`${folder}\\${program}`] : [])));
  },
  switches: () => [],
  environment: () => ({}),
};
