import { settingsEnvironment } from '../dev-settings.ts';

const FLATPAK_APP_ID = 'app.strovia.Strovia';
const LINUX_INSTALLED_PATH = '/opt/Strovia/strovia';

/** Whether the system hands strovia:// links to this copy. Only an installed one ever gets them. */
export const handlesAppLinks = () =>
  SHIPPED && (settingsEnvironment().FLATPAK_ID === FLATPAK_APP_ID || process.execPath === LINUX_INSTALLED_PATH);
