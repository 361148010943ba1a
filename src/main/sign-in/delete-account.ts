import { type FailureReason, failureReason } from '../../shared/words/failure.ts';
import { askService } from './ask-service.ts';
import { beginFlow } from './browser-flow.ts';
import { loseSession } from './check-in.ts';
import { sessionToken } from './session.ts';

type Deleted = { ok: true } | { ok: false; reason: FailureReason };

/** Deletes the account at the service, and signs out here. */
export async function deleteAccount(): Promise<Deleted> {
  const token = sessionToken();
  if (!token) return { ok: false, reason: 'unknown' };
  try {
    const response = await askService('/v1/account/delete', { token, method: 'POST' });
    if (!response.ok) return { ok: false, reason: 'unknown' };
  } catch (error) {
    return { ok: false, reason: failureReason(error) };
  }
  if (sessionToken() === token) {
    beginFlow();
    loseSession('account-deleted');
  }
  return { ok: true };
}
