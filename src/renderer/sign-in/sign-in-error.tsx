import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { GetHelp } from '../words/get-help.tsx';

/** Why the last attempt at a login came to nothing. */
export function SignInError({ status }: { status: SignInStatus | null }) {
  if (!status || status.state === 'waiting' || !status.error) return null;
  return (
    <p role="alert" className="sv-problem">
      {status.error} {status.failed && <GetHelp />}
    </p>
  );
}
