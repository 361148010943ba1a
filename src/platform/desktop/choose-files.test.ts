import { mkdir, mkdtemp, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Message, Variant } from 'dbus-next';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { chooseFiles } from './choose-files.ts';
import { NoFolderDialogError } from './file-chooser.ts';
import { startStandInBus } from './stand-in-bus.ts';
import { PORTAL, respond, servePortal } from './stand-in-portal.ts';

let bus: Awaited<ReturnType<typeof startStandInBus>>;
let calls: Message[];
beforeEach(async () => {
  calls = [];
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  bus = await startStandInBus();
});
afterEach(() => bus.stop());

function openPortal(version: number, onOpen: (call: Message) => void = () => {}) {
  const hear = (call: Message) => calls.push(call);
  const open = (call: Message) => {
    hear(call);
    onOpen(call);
  };
  return servePortal(bus, version, open, hear);
}

const noBrowser = { askBrowser: () => Promise.reject(new Error('the browser was asked')) };

test("asks the desktop's own dialog, and hears an answer that comes before the call returns", async () => {
  await openPortal(3, (call) =>
    respond(bus, call, 0, [
      'file:///a/sch%C3%B6n%20kurz.mp4',
      'https://elsewhere.example/b.mp4',
      'file:///c?d',
      'file://other/e',
    ]),
  );
  const folder = await mkdtemp(join(tmpdir(), 'choose-'));
  const answer = await chooseFiles(
    {
      pick: 'files',
      title: 'Upload media',
      startAt: join(folder, 'gone.mp4'),
      filters: [
        { name: 'Media', extensions: ['mp4', 'WebP'] },
        { name: 'All', extensions: ['*'] },
        { name: 'None', extensions: [] },
      ],
    },
    noBrowser,
  );
  expect(answer).toEqual({ paths: ['/a/schön kurz.mp4'], via: 'portal', replaced: false });
  const [parent, title, { handle_token: _, ...options }] = calls[0]?.body ?? [];
  expect([parent, title]).toEqual(['', 'Upload media']);
  expect(options).toEqual({
    multiple: new Variant('b', true),
    current_folder: new Variant('ay', Buffer.from(`${folder}\0`)),
    filters: new Variant('a(sa(us))', [
      [
        'Media',
        [
          [0, '*.[mM][pP]4'],
          [0, '*.[wW][eE][bB][pP]'],
        ],
      ],
      ['All', [[0, '*']]],
    ]),
  });
});

test('a second question closes the first; a portal that goes away cancels', async () => {
  await openPortal(4);
  const first = chooseFiles({ pick: 'folder' }, noBrowser);
  await vi.waitFor(() => expect(calls).toHaveLength(1));
  const second = chooseFiles({ pick: 'file' }, noBrowser);
  expect(await first).toEqual({ paths: [], via: 'portal', replaced: true });
  // The first may still be on its way to the screen when the second is asked.
  await vi.waitFor(() => expect(calls.map(({ member }) => member).sort()).toEqual(['Close', 'OpenFile', 'OpenFile']));
  await bus.withdraw(PORTAL);
  expect(await second).toEqual({ paths: [], via: 'portal', replaced: false });
});

test.each([
  ['an old portal', () => openPortal(2), 'old-portal', null],
  ['no portal', async () => {}, 'no-portal', 'org.freedesktop.DBus.Error.ServiceUnknown'],
  [
    'a portal that refuses',
    () => bus.serve(PORTAL, ({ member }) => (member === 'Get' ? ['v', new Variant('u', 4)] : 'org.Broken')),
    'failed',
    'org.Broken',
  ],
  [
    'no bus',
    async () =>
      bus
        .stop()
        .then(() => startStandInBus())
        .then((next) => {
          bus = next;
          process.env.DBUS_SESSION_BUS_ADDRESS = 'unix:path=/nowhere';
        }),
    'no-bus',
    null,
  ],
])(
  'with %s, the programs are asked, then the browser, but never for a folder',
  async (_, prepare, reason, errorName) => {
    await prepare();
    const programs = await mkdtemp(join(tmpdir(), 'programs-'));
    await mkdir(join(programs, 'bin'));
    vi.stubEnv('PATH', join(programs, 'bin'));
    const failures: unknown[] = [];
    const roads = {
      askBrowser: async () => ['/from/the/browser'],
      onPortalFailure: (error: unknown) => failures.push(error),
    };
    expect((await chooseFiles({ pick: 'file' }, roads)).paths).toEqual(['/from/the/browser']);
    expect(failures).toMatchObject([{ reason, errorName }]);
    await expect(chooseFiles({ pick: 'folder' }, roads)).rejects.toThrow(NoFolderDialogError);

    const script = '#!/bin/sh\nfor last; do :; done\nprintf "%s\\n" "$last" "/b c"\n';
    await writeFile(join(programs, 'bin', 'zenity'), script, { mode: 0o755 });
    const request = { pick: 'files', filters: [{ name: 'Pictures', extensions: ['png'] }] } as const;
    expect((await chooseFiles(request, roads)).paths).toEqual(['--file-filter=Pictures | *.[pP][nN][gG]', '/b c']);
    vi.unstubAllEnvs();
  },
);
