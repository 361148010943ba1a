import type { Routes } from './routes.ts';

/** What was posted for the services behind the relays, in its order. It goes no further than this. */
export interface RelayedReports {
  /** Envelopes of the crash-report client. */
  readonly crashes: string[];
  /** Batches of usage events. */
  readonly usage: unknown[];
}

export const relayRoutes = ({ crashes, usage }: RelayedReports): Routes => ({
  'POST /s': async (request) => {
    crashes.push(await request.text());
    return Response.json({});
  },
  'POST /p/batch/': async (request) => {
    usage.push(await request.json());
    return Response.json({ status: 1 });
  },
});
