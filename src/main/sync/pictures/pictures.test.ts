import { createHash, randomBytes } from 'node:crypto';
import { cpSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import sharp, { type Sharp } from 'sharp';
import { expect, test, vi } from 'vitest';
import { sampleCamLook, sampleImage, sampleTemplate } from '../../../shared/templates/samples.ts';
import { testService } from '../../sign-in/stand-in-user.ts';
import { startSyncedComputer, withGroup } from '../stand-in-computers.ts';
import { pictureToSend } from './picture-to-send.ts';

const folder = mkdtempSync(join(tmpdir(), 'pictures-'));
const drawn = (width: number, height: number) =>
  sharp({ create: { width, height, channels: 3, background: '#c04020' } });
const noise = (width: number, height: number) =>
  sharp(randomBytes(width * height * 3), { raw: { width, height, channels: 3 } }).png({ compressionLevel: 0 });

async function picture(name: string, image: Sharp): Promise<string> {
  const path = join(folder, name);
  await image.toFile(path);
  return path;
}

test.each<[string, () => Sharp, object | null]>([
  ['large.png', () => drawn(3840, 2160), { format: 'png', width: 1920, height: 1080 }],
  ['large.webp', () => drawn(100, 2400).webp(), { format: 'png', width: 80, height: 1920 }],
  // Lying on its side, as cameras save what they took upright.
  [
    'photo.jpg',
    () => drawn(3000, 2000).withMetadata({ orientation: 6 }),
    { format: 'jpeg', width: 1280, height: 1920 },
  ],
  ['heavy.png', () => noise(1500, 1400), null],
])('%s travels as %o', async (name, image, expected) => {
  const sent = await pictureToSend(await picture(name, image()));
  expect(sent && (await sharp(sent).metadata())).toEqual(expected && expect.objectContaining(expected));
});

test('what is small enough travels as it is, and no other file than a picture', async () => {
  const path = await picture('full.png', drawn(1920, 1080));
  expect(await pictureToSend(path)).toEqual(readFileSync(path));
  writeFileSync(path, 'no picture');
  expect(await pictureToSend(path)).toBeNull();
});

test("a template's pictures go once, and come to lie in its own folder", async () => {
  vi.stubEnv('STROVIA_STARTER_TEMPLATE', 'off');
  const service = await testService();
  const path = await picture('logo.png', drawn(40, 20));
  const images = [sampleImage({ path }), sampleImage({ path, name: 'again' })];
  const look = (id: string) => sampleTemplate({ id, images, withCam: sampleCamLook({ images }) });
  const one = await startSyncedComputer(service, 'ana');
  await one.changeTemplates(() => [look('look'), look('other'), sampleTemplate({ id: 'plain' })]);
  const digest = createHash('sha256').update(readFileSync(path)).digest('hex');
  let sent = 0;
  service.script[`PUT /v1/sync/images/${digest}`] = () => {
    sent += 1;
    return undefined;
  };
  await one.sync();
  await one.sync();
  expect(sent).toBe(1);

  const other = await startSyncedComputer(service, 'ana');
  await other.sync();
  const [first, second] = other.setup().templates;
  const places = [...(first?.images ?? []), ...(first?.withCam?.images ?? [])].map((image) => image.path);
  expect(new Set(places)).toEqual(new Set([join(other.userData, 'templates', 'look', `${digest}.png`)]));
  expect(dirname(second?.images[0]?.path ?? '')).toBe(join(other.userData, 'templates', 'other'));
  expect(readFileSync(places[0] ?? '')).toEqual(readFileSync(path));
});

test('a template waits for its picture, and the groups that use it wait with it', async () => {
  vi.stubEnv('STROVIA_STARTER_TEMPLATE', 'off');
  const warned = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const service = await testService();
  const path = await picture('late.png', drawn(30, 20));
  const image = `GET /v1/sync/images/${createHash('sha256').update(readFileSync(path)).digest('hex')}`;
  service.script[image] = () => new Response(null, { status: 404 });

  const one = await startSyncedComputer(service, 'ana');
  const known = await startSyncedComputer(service, 'ana');
  await one.sync();
  await known.sync();
  await one.changeTemplates(() => [sampleTemplate({ id: 'look', images: [sampleImage({ path })] })]);
  await one.changeAccounts(withGroup('fans', 'look'));
  await one.sync();
  const fresh = await startSyncedComputer(service, 'ana');
  for (const other of [known, fresh]) {
    await other.sync();
    await other.changeAccounts(({ groups }) => ({
      groups: groups.map((group) => ({ ...group, fileNumber: group.fileNumber + 1 })),
    }));
    await other.sync();
    expect(other.setup().templates).toEqual([]);
  }
  expect(warned).toHaveBeenCalledWith("[sync] template look: an image isn't on the server");

  delete service.script[image];
  for (const computer of [one, known, fresh]) {
    await computer.sync();
    const { templates, accounts } = computer.setup();
    expect([templates, accounts.groups]).toMatchObject([[{ id: 'look' }], [{ templateId: 'look', fileNumber: 2 }]]);
  }

  await fresh.changeTemplates(() => []);
  await fresh.sync();
  await one.sync();
  expect(one.setup()).toMatchObject({ templates: [], accounts: { groups: [{ templateId: null }] } });
});

test('an account that was set back to an earlier day gets the pictures of that day again', async () => {
  vi.stubEnv('STROVIA_STARTER_TEMPLATE', 'off');
  const [data, copy] = [mkdtempSync(join(tmpdir(), 'service-')), mkdtempSync(join(tmpdir(), 'copy-'))];
  let service = await testService(data);
  const one = await startSyncedComputer(service, 'ana');
  await one.changeTemplates(() => [sampleTemplate({ id: 'plain' })]);
  await one.sync();
  cpSync(data, copy, { recursive: true });
  const path = await picture('today.png', drawn(50, 20));
  await one.changeTemplates(() => [sampleTemplate({ id: 'look', images: [sampleImage({ path })] })]);
  await one.sync();
  await service.stop();
  rmSync(data, { recursive: true });
  cpSync(copy, data, { recursive: true });
  service = await testService(data);
  vi.stubEnv('STROVIA_API_URL', service.address);
  await one.signInAs('ana');
  await one.sync();
  const other = await startSyncedComputer(service, 'ana');
  await other.sync();
  expect(other.setup().templates.map(({ id }) => id)).toContain('look');
});
