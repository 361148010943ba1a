import { z } from 'zod';
import { SIGN_IN_PROVIDERS, type SignInProvider } from '../../shared/sign-in/providers.ts';
import type { AccountUser } from '../../shared/sign-in/sign-in-status.ts';

/** One user's sign-in at the account service, as this computer keeps it. */
export interface SignInSession {
  readonly token: string;
  readonly user: AccountUser;
  /** The login used. */
  readonly provider?: SignInProvider;
  /** All that are linked to the account. */
  readonly logins?: readonly SignInProvider[];
  /** Shows without the service that it let this user in. */
  readonly proof?: string;
  /** When the service last confirmed the session. */
  readonly checkedInAt: number;
  /** The latest time that the session ever saw, so that a clock that is turned back shows. */
  readonly seenAt: number;
}

const Name = z.string().nullish().catch(null);

/** The name as its user typed it wins over the lower-case form that the service compares. */
export const UserSchema = z
  .object({
    id: z.string(),
    name: z.string(),
    email: z.string(),
    image: z.string().nullable(),
    username: Name,
    displayUsername: Name,
  })
  .transform(
    ({ displayUsername, ...user }): AccountUser => ({ ...user, username: displayUsername ?? user.username ?? null }),
  );

export const TokenAnswerSchema = z.object({ token: z.string().min(1), user: UserSchema });

/** The known ones among the words, in the order of SIGN_IN_PROVIDERS. */
const loginsAmong = (words: readonly unknown[]) => SIGN_IN_PROVIDERS.filter((provider) => words.includes(provider));

/** What the service answers about the logins of an account. */
export const LoginsSchema = z
  .array(z.unknown())
  .transform((entries) => loginsAmong(entries.map((entry) => (entry as { providerId?: unknown } | null)?.providerId)));

const StoredSchema = TokenAnswerSchema.and(
  z.object({
    provider: z.enum(SIGN_IN_PROVIDERS).optional().catch(undefined),
    logins: z.array(z.unknown()).transform(loginsAmong).optional().catch(undefined),
    proof: z.string().optional().catch(undefined),
    checkedInAt: z.number().optional().catch(undefined),
    seenAt: z.number().optional().catch(undefined),
  }),
);

/** Reads the text of a stored session; null when it holds none. */
export function parseSession(text: string, now: number): SignInSession | null {
  const { success, data } = StoredSchema.safeParse(JSON.parse(text));
  if (!success) return null;
  const { token, user, provider, logins, proof, checkedInAt = now, seenAt = now } = data;
  return {
    token,
    user,
    ...(provider && { provider }),
    ...(logins && { logins }),
    ...(proof !== undefined && { proof }),
    checkedInAt,
    seenAt: Math.max(seenAt, checkedInAt),
  };
}

/** How long a session holds without hearing from the service. */
const CHECK_IN_MAX_AGE = 7 * 24 * 60 * 60 * 1000;
/** Clocks of good computers differ, and are set right now and then. */
export const CLOCK_SLACK = 10 * 60 * 1000;

export function sessionLapsed({ checkedInAt, seenAt }: SignInSession, now: number): boolean {
  const sane = [now, checkedInAt, seenAt].every((time) => Number.isFinite(time) && time >= 0) && seenAt >= checkedInAt;
  return !sane || now - checkedInAt > CHECK_IN_MAX_AGE || now < seenAt - CLOCK_SLACK;
}
