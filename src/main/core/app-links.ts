import { runProgram } from '../../platform/desktop/run-program.ts';
import { settingsEnvironment } from '../dev-settings.ts';
import { APP_LINK_SCHEME } from '../launch.ts';

const FLATPAK_APP_ID = 'app.strovia.Strovia';
const LINUX_INSTALLED_PATH = '/opt/Strovia/strovia';
const WINDOWS_KEY = `HKCU\\Software\\Classes\\${APP_LINK_SCHEME}`;

let isRegistered = false;

/** Windows learns from the application itself who opens its links; on Linux the package says so. */
export async function registerLinkScheme() {
  if (!SHIPPED || process.platform !== 'win32') return;
  const command = [process.execPath, process.argv[1], '%1'].map((part) => `"${part}"`).join(' ');
  const set = (...entry: string[]) => runProgram(['reg.exe', 'add', ...entry, '/f']);
  try {
    await set(WINDOWS_KEY, '/v', 'URL Protocol', '/d', '');
    await set(`${WINDOWS_KEY}\\shell\\open\\command`, '/ve', '/d', command);
    isRegistered = true;
  } catch (error) {
    console.warn("[app-links] couldn't register strovia:// links", error);
  }
}

/** Whether the system hands strovia:// links to this copy. Only an installed one ever gets them. */
export const handlesAppLinks = () =>
  isRegistered ||
  (SHIPPED && (settingsEnvironment().FLATPAK_ID === FLATPAK_APP_ID || process.execPath === LINUX_INSTALLED_PATH));
