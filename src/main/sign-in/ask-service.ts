import { serviceBase } from '../core/service-address.ts';

interface ServiceRequest {
  /** The session in whose name to ask. */
  readonly token?: string | null;
  /** Sent as JSON. A request with a body is a POST. */
  readonly json?: object;
  readonly form?: FormData;
  readonly method?: 'GET' | 'POST';
  /** In ms, for the whole answer; else 10 s. */
  readonly limit?: number | undefined;
}

/** Asks the account service. Fails when no answer comes; what the answer says is for the caller to judge. */
export function askService(path: string, request: ServiceRequest = {}): Promise<Response> {
  const { token, json, form, method, limit = 10_000 } = request;
  const body = json ? JSON.stringify(json) : form;
  return fetch(serviceBase() + path, {
    method: method ?? (body ? 'POST' : 'GET'),
    headers: {
      ...(token && { Authorization: `Bearer ${token}` }),
      ...(json && { 'Content-Type': 'application/json' }),
    },
    ...(body && { body }),
    signal: AbortSignal.timeout(limit),
  });
}
