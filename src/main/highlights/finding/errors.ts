/** These messages are for the log alone. */

/** Another computer has the VOD now, or the service is done with it. */
export class PreparedElsewhereError extends Error {}

export class WrongLengthError extends Error {}

export class HearingFailedError extends Error {}
