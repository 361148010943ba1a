import { randomBytes } from 'node:crypto';

const LIFETIME = 10 * 60 * 1000;

/** 43 letters, digits, "-" and "_" that nobody guesses. */
export const newSecret = () => randomBytes(32).toString('base64url');

/** What a browser carries from one step of a sign-in to the next: a secret that stands for a value. */
export interface Tickets<Value> {
  issue(value: Value): string;
  /** The value, while the ticket holds; it stays valid. */
  look(ticket: string): Value | undefined;
  /** The value, once. */
  take(ticket: string): Value | undefined;
}

export function tickets<Value>(): Tickets<Value> {
  const issued = new Map<string, { value: Value; until: number }>();
  const look = (ticket: string) => {
    const found = issued.get(ticket);
    return found && Date.now() < found.until ? found.value : undefined;
  };
  return {
    look,
    issue: (value) => {
      const ticket = newSecret();
      issued.set(ticket, { value, until: Date.now() + LIFETIME });
      return ticket;
    },
    take: (ticket) => {
      const value = look(ticket);
      issued.delete(ticket);
      return value;
    },
  };
}
