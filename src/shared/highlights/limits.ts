/** The sizes in which a VOD goes to the highlights service. Times are seconds of the VOD. */

/** What one upload covers. */
export const PART_SECONDS = 3600;
export const FRAME_EVERY = 10;
export const FRAMES_PER_PART = PART_SECONDS / FRAME_EVERY;
export const MAX_FRAME_BYTES = 256 * 1024;
export const LOUD_PER_SECOND = 2;
export const LOUD_PER_PART = PART_SECONDS * LOUD_PER_SECOND;
export const MAX_WORDS_PER_PART = 40_000;
export const MAX_PICTURE_BYTES = 512 * 1024;
export const MAX_PICTURES_PER_REQUEST = 60;

export const MAX_VOD_SECONDS = 48 * 3600;
/** Shorter VODs are not looked through. */
export const MIN_VOD_SECONDS = 120;

/** The speech in a VOD is heard in pieces of this length. */
export const PIECE_SECONDS = 600;

/** A list waits for the captions of so many of its highlights before it shows, but no longer than this. */
export const CAPTIONS_WAITED = 60;
export const CAPTIONS_WAIT_MOST_MS = 180_000;

/** The weekly hours that are shown while the service has told nothing. */
export const HOURS_PER_WEEK = 50;
/** A VOD that is less than this longer than the hours left is still offered whole, in seconds. */
export const HOURS_GRACE = 3600;

export const NOT_A_CLIP_COMMENT_MAX = 280;
/** What one request may ask to be made before the rest. */
export const WANTED_MAX = 64;

export const MAX_VOICE_CAPTIONS = 50;
export const MAX_VOICE_CAPTION_LENGTH = 400;
