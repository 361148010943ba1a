/** What the command line may ask for. Node.js and the application's path come first in every argument list here. */

export const APP_LINK_SCHEME = 'strovia';
/** The one link that acts: it brings the window to the front. */
export const BACK_LINK = `${APP_LINK_SCHEME}://back`;
/** Starts the application only to watch over one tool. */
export const TOOL_WATCHDOG_FLAG = '--strovia-tool-watchdog';

const isAppLink = (argument: string) => argument.toLowerCase().startsWith(`${APP_LINK_SCHEME}:`);

export const appLinkInArgv = (argv: readonly string[]) => argv.find(isAppLink) ?? null;

export function appLinkAction(link: string): 'front' | null {
  return link.toLowerCase().replace(/\/$/, '') === BACK_LINK ? 'front' : null;
}

/** A link comes from the operating system as the last argument; whatever follows it came with the link. */
function appLinkArgsSafe(argv: readonly string[]): boolean {
  const place = argv.findIndex(isAppLink);
  return place < 0 || place === argv.length - 1;
}

export const watchdogArgs = (applicationPath: string, tool: string, args: readonly string[]) => [
  applicationPath,
  TOOL_WATCHDOG_FLAG,
  tool,
  ...args,
];

function toolWatchdogMisplaced(argv: readonly string[]): boolean {
  const first = argv.indexOf(TOOL_WATCHDOG_FLAG);
  return first >= 0 && (first !== 2 || argv.includes(TOOL_WATCHDOG_FLAG, first + 1));
}

/** Why the command line is refused, or null. `nodeArgs` are the switches that Node.js itself was given. */
export function refusal(argv: readonly string[], nodeArgs: readonly string[], shipped: boolean): string | null {
  const debugging = shipped ? [...nodeArgs, ...argv].find((argument) => DEBUGGING.test(argument)) : undefined;
  const refused = toolWatchdogMisplaced(argv) ? TOOL_WATCHDOG_FLAG : debugging;
  if (refused) return `Strovia doesn't start with --${refused.replace(/^-+|=.*/g, '')}.`;
  return appLinkArgsSafe(argv) ? null : "Strovia doesn't start with arguments after a strovia:// link.";
}

/** Whoever may debug the application may do everything that it may. */
const DEBUGGING = /^--(inspect|remote-debugging)/;
