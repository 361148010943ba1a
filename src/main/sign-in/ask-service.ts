import { serviceBase } from '../core/service-address.ts';

interface ServiceRequest {
  /** The session in whose name to ask. */
  readonly token?: string | null;
  /** Sent as JSON. A request with a body is a POST unless it says otherwise. */
  readonly json?: object;
  readonly form?: FormData;
  readonly bytes?: Uint8Array<ArrayBuffer>;
  readonly method?: 'GET' | 'POST' | 'PUT' | 'DELETE';
  /** In ms, for the whole answer; else 10 s. */
  readonly limit?: number | undefined;
  /** Gives the request up. */
  readonly signal?: AbortSignal | undefined;
}

/** Asks the account service. Fails when no answer comes; what the answer says is for the caller to judge. */
export function askService(path: string, request: ServiceRequest = {}): Promise<Response> {
  const { token, json, form, bytes, method, limit = 10_000, signal } = request;
  const body = json ? JSON.stringify(json) : (form ?? bytes);
  const late = AbortSignal.timeout(limit);
  return fetch(serviceBase() + path, {
    method: method ?? (body ? 'POST' : 'GET'),
    headers: {
      ...(token && { Authorization: `Bearer ${token}` }),
      ...(json && { 'Content-Type': 'application/json' }),
    },
    ...(body && { body }),
    signal: signal ? AbortSignal.any([signal, late]) : late,
  });
}
