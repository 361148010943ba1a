import { createHash } from 'node:crypto';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { z } from 'zod';
import { pictureType } from '../../src/main/tools/picture-marks.ts';
import {
  SYNC_BATCH_SIZE,
  SYNC_IMAGE_MAX_BYTES,
  SYNC_RECORD_MAX,
  SyncRecordSchema,
} from '../../src/shared/sync/sync-record.ts';
import type { Accounts } from '../accounts/accounts.ts';
import { ownFolder } from '../accounts/own-folder.ts';
import { forAccount } from '../accounts/sessions.ts';
import type { Routes } from '../routes.ts';
import { openSyncLog, type SyncLog } from './sync-log.ts';

const PushSchema = z.object({
  records: z
    .array(SyncRecordSchema.refine(({ data }) => JSON.stringify(data).length <= SYNC_RECORD_MAX))
    .max(SYNC_BATCH_SIZE),
});
const AfterSchema = z.coerce.number().int().min(0);

const refused = () => Response.json({ error: 'invalid' }, { status: 400 });

/** The log of each account, with the pictures of its templates by their SHA-256. */
export function syncRoutes(accounts: Accounts, folder: string): Routes {
  const logs = new Map<string, Promise<SyncLog>>();
  const logOf = (account: { readonly id: string }) => {
    const log = logs.get(account.id) ?? openSyncLog(ownFolder(folder, account));
    logs.set(account.id, log);
    return log;
  };
  const pictureFile = (account: { readonly id: string }, digest: string) =>
    /^[0-9a-f]{64}$/.test(digest) ? join(ownFolder(folder, account), 'pictures', digest) : null;

  return {
    'GET /v1/sync': forAccount(accounts, async (account, request) => {
      const after = AfterSchema.safeParse(new URL(request.url).searchParams.get('after') ?? 0);
      return after.success ? Response.json((await logOf(account)).after(after.data)) : refused();
    }),
    'POST /v1/sync': forAccount(accounts, async (account, request) => {
      const push = PushSchema.safeParse(await request.json().catch(() => null));
      if (!push.success) return refused();
      const log = await logOf(account);
      return Response.json({ seq: await log.add(push.data.records), stale: [] });
    }),
    'PUT /v1/sync/images/{sha256}': forAccount(accounts, async (account, request, digest) => {
      const file = pictureFile(account, digest);
      const bytes = Buffer.from(await request.arrayBuffer());
      const isWhole = createHash('sha256').update(bytes).digest('hex') === digest;
      if (!file || !isWhole || bytes.length > SYNC_IMAGE_MAX_BYTES || !pictureType(bytes)) return refused();
      await mkdir(join(file, '..'), { recursive: true, mode: 0o700 });
      await writeFile(file, bytes, { mode: 0o600 });
      return Response.json({});
    }),
    'GET /v1/sync/images/{sha256}': forAccount(accounts, async (account, _, digest) => {
      const file = pictureFile(account, digest);
      const bytes = file && (await readFile(file).catch(() => null));
      return new Response(bytes, { status: bytes ? 200 : 404 });
    }),
  };
}
