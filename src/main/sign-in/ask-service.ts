import { serviceBase } from './service-address.ts';

interface ServiceRequest {
  /** The session in whose name to ask. */
  readonly token?: string | null;
  /** Sent as JSON. A request with a body is a POST. */
  readonly json?: object;
  readonly method?: 'GET' | 'POST';
  /** In ms, for the whole answer; else 10 s. */
  readonly limit?: number | undefined;
}

/** Asks the account service. Fails when no answer comes; what the answer says is for the caller to judge. */
export const askService = (path: string, { token, json, method, limit = 10_000 }: ServiceRequest): Promise<Response> =>
  fetch(serviceBase() + path, {
    method: method ?? (json ? 'POST' : 'GET'),
    headers: {
      ...(token && { Authorization: `Bearer ${token}` }),
      ...(json && { 'Content-Type': 'application/json' }),
    },
    ...(json && { body: JSON.stringify(json) }),
    signal: AbortSignal.timeout(limit),
  });
