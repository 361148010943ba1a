import { expect, test, vi } from 'vitest';
import { startStandInBus } from './stand-in-bus.ts';
import { startStandInKeyring } from './stand-in-keyring.ts';

/** As after a restart of the application: nothing is remembered. */
const freshStart = async () => {
  vi.resetModules();
  return (await import('./user-encryption.ts')).userEncryption('strovia-test');
};

test("keeps texts that only the user's own keyring opens", async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const bus = await startStandInBus();
  expect(await freshStart()).toBeNull();
  expect(warn).toHaveBeenCalled();

  const stopKeyring = startStandInKeyring();
  const encryption = await vi.waitFor(async () => (await freshStart()) ?? expect.fail('no keyring yet'));
  const secret = encryption.encrypt('{"token":"ünï"}');
  expect(secret.includes('token')).toBe(false);
  expect((await freshStart())?.decrypt(secret)).toBe('{"token":"ünï"}');
  secret[20] = (secret[20] ?? 0) ^ 1;
  expect(() => encryption.decrypt(secret)).toThrow();

  await stopKeyring();
  await bus.stop();
});
