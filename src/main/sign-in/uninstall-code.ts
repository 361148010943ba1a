/*
 * Keeps a file with an uninstall code in the user data, renewed when another user signs in. A
 * change of the signed-in user starts the renewal, which sends the stored code along and writes
 * the file only if the answer differs; a refused or malformed answer leaves the file as it was.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { z } from 'zod';
import { buildSettings } from '../build-settings.ts';
import { inUserData } from '../core/user-data.ts';
import { devSetting } from '../dev-settings.ts';
import { readInstallId } from '../reports/install-id.ts';
import { askService } from './ask-service.ts';
import { sessionToken } from './session.ts';
import { getSignInStatus, onSignInChange } from './sign-in-status.ts';

const CodeSchema = z.object({ code: z.string().regex(/^[\w-]{43}$/) });

/** On Windows the uninstaller finds a code here by which the service knows whose copy goes; each user has their own. */
export function followUninstallCode() {
  if (process.platform !== 'win32' && devSetting('STROVIA_UNINSTALL_CODE') !== 'on') return;
  let known: string | null = null;
  const follow = () => {
    const status = getSignInStatus();
    const user = status.state === 'signed-in' ? status.user.id : null;
    // The status changes more often than its user. Signing out sets known to null, so the same
    // user signing in again asks anew.
    if (user === known) return;
    known = user;
    if (user) refreshUninstallCode();
  };
  // Listeners hear only later changes, so a user already signed in is taken up here.
  follow();
  onSignInChange(follow);
}

async function refreshUninstallCode() {
  const file = inUserData('uninstall-code');
  const token = sessionToken();
  if (!token) return;
  try {
    // A missing or empty file counts as no code and is sent as null.
    const stored = (await readFile(file, 'utf8').catch(() => '')).trim() || null;
    const question = { installId: readInstallId(), appVersion: buildSettings.version, code: stored };
    const response = await askService('/v1/uninstall-code', { token, json: question, limit: 15_000 });
    if (!response.ok) return;
    const { code } = CodeSchema.parse(await response.json());
    if (code !== stored) await writeFile(file, code, { mode: 0o600 });
  } catch (error) {
    console.warn('[uninstall-code]', error);
  }
}
