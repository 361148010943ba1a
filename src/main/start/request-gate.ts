import type { z } from 'zod';
import type { Call, RequestChannel } from '../../bridge/channel.ts';
import { type RequestKey, requests } from '../../bridge/channels.ts';
import type { AnswerRequest } from '../../platform/app-window.ts';
import type { Handlers } from '../core/handlers.ts';

interface Gate {
  /** Asked anew for every request: a sign-out counts from the next one on. */
  readonly isSignedIn: () => boolean;
  /** What a page is told that asks too early, in the user's language. */
  readonly signInRequired: () => string;
}

const byChannel = new Map<string, { key: RequestKey; request: RequestChannel<Call> }>(
  Object.entries(requests).map(([key, request]) => [request.channel, { key: key as RequestKey, request }]),
);

export function allowedBeforeSignIn(channel: string, args: readonly unknown[]): boolean {
  const allowed = byChannel.get(channel)?.request.beforeSignIn ?? false;
  return typeof allowed === 'function' ? allowed(args) : allowed;
}

/** Puts the gate and the table's checks in front of the handlers. */
export function registerIpcHandlers(handlers: Partial<Handlers>, gate: Gate): AnswerRequest {
  return async ({ ownPage, window }, channel, args) => {
    if (!ownPage) throw new Error('Untrusted IPC sender');
    const entry = byChannel.get(channel);
    if (!entry) throw new Error(`There is no request ${channel}`);
    if (!allowedBeforeSignIn(channel, args) && !gate.isSignedIn()) throw new Error(gate.signInRequired());
    const handler = handlers[entry.key] as Call | undefined;
    if (!handler) throw new Error(`${channel} is not built yet`);

    const { checks, valid, otherwise } = entry.request;
    const values: unknown[] = [];
    for (const [place, check] of checks.entries()) {
      const { success, data, error } = (check as z.ZodType).safeParse(args[place]);
      if (!success) return refuse(entry.request, error.issues[0]?.message ?? 'invalid argument');
      values.push(data);
    }
    if (valid && !valid(...values)) return otherwise;
    return handler(...values, window);
  };
}

function refuse(request: RequestChannel<Call>, message: string) {
  if ('otherwise' in request) return request.otherwise;
  throw new Error(message);
}
