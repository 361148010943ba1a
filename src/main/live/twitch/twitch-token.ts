import { z } from 'zod';
import { bodyUpTo } from '../../core/body-up-to.ts';
import { askService } from '../../sign-in/ask-service.ts';
import { askSite, SiteRefusal } from '../sites/ask-site.ts';
import { twitchValidateUrl } from '../sites/site-addresses.ts';

/** A token that the account service hands out for the user's Twitch login. It is held in memory alone. */
const TokenSchema = z.object({
  token: z.string().min(1),
  clientId: z.string().min(1),
  /** Epoch ms. */
  expiresAt: z.number(),
  /** The login belongs to another account: the token may only read whom it follows. */
  importOnly: z.boolean().default(false),
});
export type TwitchToken = z.infer<typeof TokenSchema>;

const ANSWER_MAX = 100_000;

/** Null for somebody without a Twitch login. */
export async function twitchTokenOf(session: string): Promise<TwitchToken | null> {
  const answer = await askService('/v1/twitch', { token: session });
  if (answer.status === 404) return null;
  if (!answer.ok) throw new Error(`the account service answers HTTP ${answer.status}`);
  const body = await bodyUpTo(ANSWER_MAX, answer);
  return TokenSchema.parse(JSON.parse(String(body)));
}

const ValidSchema = z.object({ login: z.string(), user_id: z.string(), scopes: z.array(z.string()).nullish() });

/** Whose token it is and what it may do; null when Twitch doesn't take it any more. */
export async function validateTwitchToken(token: string) {
  try {
    const answer = await askSite(twitchValidateUrl(), { headers: { Authorization: `OAuth ${token}` } });
    const { login, user_id: userId, scopes } = ValidSchema.parse(answer);
    return { login, userId, scopes: scopes ?? [] };
  } catch (error) {
    if (error instanceof SiteRefusal && error.status === 401) return null;
    throw error;
  }
}
