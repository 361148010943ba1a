/** A window, or the whole browser, closed before it could do what it was asked. */
export class GoneError extends Error {}
