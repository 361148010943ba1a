/** The longest clip of a VOD, in seconds. */
export const VOD_CLIP_MAX_SECONDS = 600;
