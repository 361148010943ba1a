import { setTimeout as sleep } from 'node:timers/promises';
import { isRecord } from '../../../shared/repair.ts';
import { askService } from '../../sign-in/ask-service.ts';
import { ServiceRefusedError, ServiceUnreachableError, SignedOutError } from './service-errors.ts';

/** Before the second try, the third, and so on. */
const RETRY_WAITS_MS = [1000, 2000, 5000, 10_000, 20_000, 30_000, 30_000];
const REQUEST_LIMIT_MS = 30_000;
const FORM_LIMIT_MS = 180_000;
const RETRY_AFTER_MOST_MS = 60_000;

/** An hour of a VOD, a batch of pictures or a caption's picture, with what there is to say of it. */
interface Upload {
  readonly meta: object;
  readonly file?: { readonly name: 'frames' | 'pictures' | 'picture'; readonly bytes: Uint8Array<ArrayBuffer> };
}

interface HighlightsRequest<Answer> {
  readonly method?: 'GET' | 'POST' | 'PUT' | 'DELETE';
  readonly json?: object;
  readonly upload?: Upload;
  /** What counts as sent once it has arrived. */
  readonly bytes?: number;
  readonly signal?: AbortSignal | undefined;
  /** May make an answer of a refusal, also of one that would be tried again. */
  readonly refused?: (status: number, body: Readonly<Record<string, unknown>>) => Answer | undefined;
}

interface RequesterOptions {
  /** The session in whose name to ask; null when there is none. Looked at before each try. */
  readonly token: () => string | null;
  readonly waits?: readonly number[];
}

export type ServiceRequester = ReturnType<typeof createServiceRequester>;

/** Asks the highlights service, and again while it can't be reached or is busy. */
export function createServiceRequester({ token, waits = RETRY_WAITS_MS }: RequesterOptions) {
  let sent = 0;

  async function ask<Answer>(path: string, request: HighlightsRequest<Answer> = {}): Promise<Answer> {
    const { method = 'GET', json, upload, bytes = 0, signal, refused } = request;
    const pauses = waits.values();
    for (;;) {
      signal?.throwIfAborted();
      const session = token();
      if (session === null) throw new SignedOutError();
      let failure: unknown;
      let retryAfter = 0;
      try {
        const response = await askService(`/v1/highlights${path}`, {
          token: session,
          method,
          ...(json && { json }),
          // A body can be sent only once.
          ...(upload && { form: formOf(upload) }),
          limit: upload ? FORM_LIMIT_MS : REQUEST_LIMIT_MS,
          signal,
        });
        if (response.status === 401) throw new SignedOutError();
        const body = recordIn(await response.text());
        if (response.ok) {
          sent += bytes;
          return body as Answer;
        }
        const answer = refused?.(response.status, body);
        if (answer !== undefined) return answer;
        const reason = typeof body.error === 'string' ? body.error : '';
        failure = new ServiceRefusedError(response.status, reason);
        const isBusy = response.status === 429 || (response.status >= 500 && reason !== 'disk_full');
        if (!isBusy) throw failure;
        retryAfter = Number(response.headers.get('retry-after')) * 1000;
      } catch (error) {
        signal?.throwIfAborted();
        if (error instanceof SignedOutError || error instanceof ServiceRefusedError) throw error;
        failure = error;
      }
      const { value: pause } = pauses.next();
      if (pause === undefined) throw new ServiceUnreachableError(failure);
      await sleep(retryAfter > 0 ? Math.min(retryAfter, RETRY_AFTER_MOST_MS) : pause, undefined, signal && { signal });
    }
  }

  return {
    ask,
    /** Bytes of the uploads that arrived. */
    sent: () => sent,
  };
}

function formOf({ meta, file }: Upload): FormData {
  const form = new FormData();
  form.set('meta', JSON.stringify(meta));
  if (file) form.set(file.name, new Blob([file.bytes], { type: 'image/jpeg' }), file.name);
  return form;
}

/** Whatever is no record of JSON counts as an empty one. */
function recordIn(text: string): Readonly<Record<string, unknown>> {
  try {
    const value: unknown = JSON.parse(text);
    return isRecord(value) ? value : {};
  } catch {
    return {};
  }
}
