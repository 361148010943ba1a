/** These messages are for the log alone. */

/** The site doesn't give what it was asked for. */
export class SiteError extends Error {
  readonly status: number | null;

  constructor(message: string, status: number | null = null) {
    super(message);
    this.status = status;
  }
}

/** It was asked too often. */
export class SiteBusyError extends Error {}

/** It didn't answer, several times over. */
export class SiteUnreachableError extends Error {}

/** Addresses of media work for some hours. */
export const addressGone = (error: unknown) =>
  error instanceof SiteError && error.status !== null && isGone(error.status);
export const isGone = (status: number) => status === 403 || status === 404 || status === 410;
