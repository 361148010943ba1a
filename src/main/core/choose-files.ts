import type { AppWindow } from '../../platform/app-window.ts';
import { chooseFiles as ask } from '../../platform/desktop/choose-files.ts';
import type { FileRequest } from '../../platform/desktop/file-chooser.ts';

/** Asks the user for files or a folder; none when they cancel. The picker's name tells in logs what was asked for. */
export async function chooseFiles(window: AppWindow, picker: string, request: FileRequest): Promise<readonly string[]> {
  const { paths } = await ask(request, {
    askBrowser: (wanted) => window.chooseFiles(wanted),
    onPortalFailure: ({ reason, message }) => {
      if (reason !== 'no-bus' && reason !== 'no-portal') console.warn(`[files] ${picker}:`, message);
    },
  });
  return paths;
}
