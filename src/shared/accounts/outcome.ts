import type { Message } from '../words/message.ts';
import type { AccountsDocument } from './accounts-document.ts';

export interface Refused {
  readonly ok: false;
  readonly problem: Message;
}

/** The changed document, or why the change is refused, to be shown in the dialog that asked for it. */
export type AccountsOutcome = { readonly ok: true; readonly accounts: AccountsDocument } | Refused;

export const refused = (problem: Message): Refused => ({ ok: false, problem });
