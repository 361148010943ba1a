import { askService } from '../sign-in/ask-service.ts';

/** How long one kind of sample rests after the service has had enough of it. */
const PAUSE_MS = 6 * 60 * 60 * 1000;

/** Sends samples of one kind. `what` names them in the log. */
export function sampleSender(path: string, what: string, limit: number) {
  let pausedUntil = 0;
  return {
    isPaused: () => Date.now() < pausedUntil,
    send: async (token: string, meta: object, field: string, file: File) => {
      const form = new FormData();
      form.set('meta', JSON.stringify(meta));
      form.set(field, file);
      const { ok, status } = await askService(path, { token, form, limit });
      if (status === 429) pausedUntil = Date.now() + PAUSE_MS;
      if (!ok) console.warn(`[training] ${what} refused: ${status}`);
    },
  };
}
