import { gtkEnvironment } from './gtk-theme.ts';
import type { System } from './system.ts';

export const linux: System = {
  browsers: () => [
    'chromium',
    'chromium-browser',
    'google-chrome',
    'google-chrome-stable',
    'microsoft-edge',
    'brave-browser',
  ],
  // Under Wayland a window can neither be placed nor brought forward.
  switches: (environment) => (environment.DISPLAY ? ['--ozone-platform=x11'] : []),
  environment: gtkEnvironment,
};
