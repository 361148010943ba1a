import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Routes } from '../routes.ts';

/** What was posted for the services behind the relays, in its order. It goes no further than this. */
export interface RelayedReports {
  /** Envelopes of the crash-report client. */
  readonly crashes: string[];
  /** Batches of usage events. */
  readonly usage: unknown[];
}

/** The folder keeps what crashes and users asking for help tell of, under the ids from which support codes are made. */
export const relayRoutes = ({ crashes, usage }: RelayedReports, folder: string): Routes => ({
  'POST /s': async (request) => {
    const envelope = await request.text();
    const [, id] = /^\{"event_id":"([0-9a-f]{32})"/.exec(envelope) ?? [];
    if (!id) return new Response(null, { status: 400 });
    await mkdir(folder, { recursive: true });
    await writeFile(join(folder, `${id}.txt`), envelope);
    crashes.push(envelope);
    return Response.json({});
  },
  'POST /p/batch/': async (request) => {
    usage.push(await request.json());
    return Response.json({ status: 1 });
  },
});
