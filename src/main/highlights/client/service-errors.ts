/** These messages are for the log alone. */

export class SignedOutError extends Error {
  constructor() {
    super('signed out');
  }
}

/** The service doesn't do it, and won't at another try. */
export class ServiceRefusedError extends Error {
  readonly status: number;
  /** The service's word for why: "bad_length"; empty when it gives none. */
  readonly reason: string;

  constructor(status: number, reason: string) {
    super(`Strovia's server refused: ${status} ${reason}`);
    this.status = status;
    this.reason = reason;
  }
}

export class ServiceUnreachableError extends Error {
  constructor(cause: unknown) {
    super("Strovia's server couldn't be reached", { cause });
  }
}
