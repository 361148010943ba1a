import { z } from 'zod';
import { type LoggedRecord, LoggedRecordSchema, syncKey } from '../../shared/sync/sync-record.ts';
import { askService } from '../sign-in/ask-service.ts';
import { sessionToken } from '../sign-in/session.ts';

const LIMIT_MS = 30_000;

/** The run's user has gone: nothing more may be written, and there is nothing to tell. */
export class SyncAbandoned extends Error {}
/** The service has ended the session. The next check-in sees to that. */
export class SessionGoneError extends Error {}

/** Needed after each wait before something is written: session and accounts change hands in one step. */
export function syncGuard(token: string) {
  if (sessionToken() !== token) throw new SyncAbandoned();
}

type Question = Omit<NonNullable<Parameters<typeof askService>[1]>, 'token' | 'limit'>;

export async function askSync(token: string, path: string, question: Question = {}): Promise<Response> {
  syncGuard(token);
  const answer = await askService(path, { ...question, token, limit: LIMIT_MS });
  syncGuard(token);
  if (answer.status === 401) throw new SessionGoneError('session gone');
  return answer;
}

const PageSchema = z.object({ records: z.array(LoggedRecordSchema), seq: z.int().min(0), more: z.boolean() });

/** What the account's log says after a place in it, of each item the newest, and how far it goes. */
export async function pullRecords(token: string, after: number): Promise<{ records: LoggedRecord[]; seq: number }> {
  const newest = new Map<string, LoggedRecord>();
  for (let seq = after; ; ) {
    const answer = await askSync(token, `/v1/sync?after=${seq}`);
    if (!answer.ok) throw new Error(`sync fetch: ${answer.status}`);
    const page = PageSchema.parse(await answer.json());
    for (const record of page.records) newest.set(syncKey(record), record);
    if (!page.more) return { records: [...newest.values()], seq: page.seq };
    if (page.seq <= seq) throw new Error('sync fetch: the log has no end');
    seq = page.seq;
  }
}
