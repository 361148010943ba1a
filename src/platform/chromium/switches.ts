import type { Bounds } from './displays.ts';

export interface BrowserOptions {
  readonly windowClass: string;
  /** Behind a page that is not drawn yet. */
  readonly background: string;
  readonly profileFolder: string;
  readonly cacheFolder: string;
  readonly cacheBytes: number;
  readonly languages: readonly string[];
  readonly debugPort?: number;
  /** Our own server on this computer, as "127.0.0.1:1234". */
  readonly loopbackHost: string;
}

/** What every start of the browser needs, also one that only hands a window over to the running browser. */
export const commonSwitches = (
  options: Pick<BrowserOptions, 'windowClass' | 'profileFolder'>,
  isRoot: boolean,
): string[] => [
  `--user-data-dir=${options.profileFolder}`,
  `--class=${options.windowClass}`,
  // Chromium's sandbox refuses to run as root; the second switch hides the warning about the first.
  ...(isRoot ? ['--no-sandbox', '--test-type'] : []),
];

export const startSwitches = (options: BrowserOptions): string[] => [
  '--remote-debugging-pipe',
  ...(options.debugPort === undefined ? [] : [`--remote-debugging-port=${options.debugPort}`]),
  `--disk-cache-dir=${options.cacheFolder}`,
  `--disk-cache-size=${options.cacheBytes}`,
  ...(options.languages.length > 0 ? [`--accept-lang=${options.languages.join(',')}`] : []),
  // Pages need a permission for this computer's servers, and at times the browser hasn't found it yet when a page asks for
  // its script: the window stayed empty.
  `--ip-address-space-overrides=${options.loopbackHost}=public`,
  '--no-first-run',
  '--no-default-browser-check',
  // With a keyring service Chromium would ask for a new keyring's password before it loads anything.
  '--password-store=basic',
  '--force-dark-mode',
  '--disable-pinch',
  '--autoplay-policy=no-user-gesture-required',
  // WebGL without a graphics card.
  '--enable-unsafe-swiftshader',
  // The page hears of moved and maximised windows.
  '--enable-features=DesktopPWAsAdditionalWindowingControls,DesktopPWAsAdditionalWindowingControlsOnMove',
];

export const windowSwitches = (address: string, bounds?: Bounds): string[] => [
  ...(bounds ? [`--window-position=${bounds.x},${bounds.y}`, `--window-size=${bounds.width},${bounds.height}`] : []),
  `--app=${address}`,
];
