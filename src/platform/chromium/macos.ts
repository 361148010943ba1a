import type { System } from './system.ts';

const APPLICATIONS = ['Google Chrome', 'Chromium', 'Microsoft Edge', 'Brave Browser'];

export const macos: System = {
  browsers: ({ HOME }) =>
    ['', HOME ?? ''].flatMap((home) =>
      APPLICATIONS.map((name) => `${home}/Applications/${name}.app/Contents/MacOS/${name}`),
    ),
  switches: () => [],
  environment: () => ({}),
};
