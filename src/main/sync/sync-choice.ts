import type { SyncChoice } from '../../bridge/channels/sync.ts';
import type { SetupCounts } from '../../shared/sync/sync-status.ts';
import { SyncAbandoned } from './sync-request.ts';
import { sayOn, setSyncStatus } from './sync-status.ts';

let question: { answer(choice: SyncChoice): void; withdraw(): void } | null = null;

/** Which setup to keep, where an account's first sync on a computer meets two. It can take the user minutes. */
export async function askSyncChoice(computer: SetupCounts, account: SetupCounts): Promise<SyncChoice> {
  try {
    const choice = await new Promise<SyncChoice>((resolve, reject) => {
      question = { answer: resolve, withdraw: () => reject(new SyncAbandoned()) };
      setSyncStatus({ state: 'choice', computer, account });
    });
    sayOn(false);
    return choice;
  } finally {
    question = null;
  }
}

export const chooseSync = (choice: SyncChoice) => question?.answer(choice);

/** For a user who has gone: the run that waits for the answer ends. */
export const withdrawSyncQuestion = () => question?.withdraw();
