import { existingFolder } from './existing-folder.ts';
import { type FileRequest, globOf } from './file-chooser.ts';
import { type Command, powershell } from './run-program.ts';

/** The programs that can ask for files on a platform, the best first. All print a path a line, nothing when cancelled. */
export async function fileDialogPrograms(
  request: FileRequest,
  platform: string = process.platform,
): Promise<Command[]> {
  const folder = await existingFolder(request.startAt);
  if (platform === 'darwin') return [appleScript(request, folder)];
  if (platform === 'win32') return [windowsForms(request, folder)];
  return [zenity(request, folder), kdialog(request, folder)];
}

function zenity(request: FileRequest, folder: string | null): Command {
  const args = ['--file-selection', '--separator=\n'];
  if (request.pick === 'folder') args.push('--directory');
  if (request.pick === 'files') args.push('--multiple');
  if (request.title) args.push(`--title=${request.title}`);
  if (folder) args.push(`--filename=${folder.replace(/\/?$/, '/')}`);
  for (const { name, extensions } of request.filters ?? []) {
    args.push(`--file-filter=${name.replaceAll('|', ' ')} | ${extensions.map(globOf).join(' ')}`);
  }
  return ['zenity', ...args];
}

function kdialog(request: FileRequest, folder: string | null): Command {
  const args = request.title ? ['--title', request.title] : [];
  if (request.pick === 'folder') return ['kdialog', ...args, '--getexistingdirectory', folder ?? '.'];
  if (request.pick === 'files') args.push('--multiple', '--separate-output');
  const filters = (request.filters ?? []).map(
    ({ name, extensions }) => `${name.replace(/[()|]/g, ' ')} (${extensions.map(globOf).join(' ')})`,
  );
  return ['kdialog', ...args, '--getopenfilename', folder ?? '.', ...(filters.length > 0 ? [filters.join('|')] : [])];
}

const extensionsOf = (request: FileRequest) => (request.filters ?? []).flatMap(({ extensions }) => extensions);

const APPLE_SCRIPT = `
function run([text]) {
  const request = JSON.parse(text);
  const app = Application.currentApplication();
  app.includeStandardAdditions = true;
  app.activate();
  const options = { withPrompt: request.title };
  if (request.folder) options.defaultLocation = Path(request.folder);
  if (request.extensions.length > 0 && !request.extensions.includes('*')) options.ofType = request.extensions;
  if (request.pick === 'files') options.multipleSelectionsAllowed = true;
  try {
    const chosen = request.pick === 'folder' ? app.chooseFolder(options) : app.chooseFile(options);
    return [].concat(chosen).map(String).join('\\n');
  } catch (error) {
    if (error.errorNumber === -128) return '';
    throw error;
  }
}`;

const appleScript = (request: FileRequest, folder: string | null): Command => [
  '/usr/bin/osascript',
  '-l',
  'JavaScript',
  '-e',
  APPLE_SCRIPT,
  JSON.stringify({ pick: request.pick, title: request.title ?? '', folder, extensions: extensionsOf(request) }),
];

const quoted = (text: string) => `'${text.replace(/['‘’‚‛]/g, '$&$&')}'`;

function windowsForms(request: FileRequest, folder: string | null): Command {
  const patterns = (extensions: readonly string[]) => extensions.map((extension) => `*.${extension}`).join(';');
  const filter = (request.filters ?? []).map(({ name, extensions }) => `${name}|${patterns(extensions)}`).join('|');
  const owner =
    'Add-Type -AssemblyName System.Windows.Forms\n$owner = New-Object System.Windows.Forms.Form -Property @{TopMost = $true}';
  if (request.pick === 'folder') {
    return powershell(`${owner}
$dialog = New-Object System.Windows.Forms.FolderBrowserDialog
$dialog.Description = ${quoted(request.title ?? '')}
$dialog.SelectedPath = ${quoted(folder ?? '')}
if ($dialog.ShowDialog($owner) -eq 'OK') { $dialog.SelectedPath }`);
  }
  return powershell(`${owner}
$dialog = New-Object System.Windows.Forms.OpenFileDialog
$dialog.Title = ${quoted(request.title ?? '')}
$dialog.InitialDirectory = ${quoted(folder ?? '')}
$dialog.Filter = ${quoted(filter)}
$dialog.Multiselect = $${request.pick === 'files'}
if ($dialog.ShowDialog($owner) -eq 'OK') { $dialog.FileNames }`);
}
