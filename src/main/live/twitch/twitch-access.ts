import { SiteRefusal } from '../sites/ask-site.ts';
import type { HelixAccess } from '../sites/helix.ts';
import { twitchAccessToken, twitchClientId } from './twitch-connection.ts';

export const isTokenRefused = (error: unknown) => error instanceof SiteRefusal && error.status === 401;

/** Asks Helix in the user's name; a token that it refuses is renewed once. */
export async function withTwitchAccess<Answer>(ask: (access: HelixAccess) => Promise<Answer>): Promise<Answer> {
  const access = async (force: boolean): Promise<HelixAccess> => {
    const token = await twitchAccessToken(force);
    if (token === null) throw new Error('Twitch is not connected');
    return { token, clientId: twitchClientId() };
  };
  try {
    return await ask(await access(false));
  } catch (error) {
    if (!isTokenRefused(error)) throw error;
    return ask(await access(true));
  }
}
