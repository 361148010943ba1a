/*
 * Checks that signing in stores an uninstall code, that checking in again asks for none, and that
 * a malformed answer leaves the stored code in place.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { startComputer, testService } from './stand-in-user.ts';

afterEach(() => vi.unstubAllEnvs());

test('each user of the computer gets a code of their own, and an odd one changes nothing', async () => {
  vi.stubEnv('STROVIA_UNINSTALL_CODE', 'on');
  const service = await testService();
  const { signInAs, checkInNow, userData } = await startComputer(service);
  // Imported only now because startComputer resets the modules; an earlier import would follow
  // another copy of the status.
  const { followUninstallCode } = await import('./uninstall-code.ts');
  followUninstallCode();
  const code = () => readFileSync(join(userData, 'uninstall-code'), 'utf8');

  await signInAs('Ana');
  await vi.waitFor(() => expect(code()).toMatch(/^[\w-]{43}$/));
  const first = code();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // One character short of the 43 that the schema demands.
  const odd = vi.fn(() => Response.json({ code: 'x'.repeat(42) }));
  service.script['POST /v1/uninstall-code'] = odd;
  await checkInNow();
  expect(odd).not.toHaveBeenCalled();
  await signInAs('Ben');
  await vi.waitFor(() => expect(warn).toHaveBeenCalled());
  expect(code()).toBe(first);
  warn.mockRestore();
});
