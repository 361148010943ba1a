import { linux } from './linux.ts';
import { macos } from './macos.ts';
import { windows } from './windows.ts';

type Environment = Readonly<Record<string, string | undefined>>;

/** How starting a browser differs between operating systems. */
export interface System {
  /** Where browsers may be, the preferred one first: whole paths, or names to look up on the PATH. */
  browsers(environment: Environment): readonly string[];
  switches(environment: Environment): readonly string[];
  /** Variables for the browser beside those of our own process. */
  environment(profileFolder: string): Environment;
}

export const systemOf = (platform: NodeJS.Platform): System =>
  platform === 'win32' ? windows : platform === 'darwin' ? macos : linux;
