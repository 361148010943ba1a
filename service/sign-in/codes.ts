import { createHash } from 'node:crypto';
import { z } from 'zod';
import type { Routes } from '../routes.ts';
import type { Tickets } from '../tickets.ts';

/** The browser brings a code; only the application that began the question can trade it. */
export interface Grant {
  /** The SHA-256 of a text that the application alone knows. */
  readonly challenge: string;
  redeem(request: Request): Promise<Response>;
}

const TradeSchema = z.object({ code: z.string(), verifier: z.string() });

export const codeRoutes = (codes: Tickets<Grant>): Routes => ({
  'POST /desktop/token': async (request) => {
    const { data } = TradeSchema.safeParse(await request.json());
    const grant = data && codes.take(data.code);
    const known = grant && createHash('sha256').update(data.verifier).digest('base64url') === grant.challenge;
    return known ? grant.redeem(request) : Response.json({ error: 'invalid_grant' }, { status: 400 });
  },
});
