/** What one feedback may hold: the page keeps to it, and the main process refuses more. */
export const MAX_FEEDBACK_CHARS = 5000;
export const MAX_FEEDBACK_PICTURES = 5;
/** The longest side of a picture, in pixels. */
export const FEEDBACK_PICTURE_SIDE = 1920;
export const MAX_FEEDBACK_PICTURE_BYTES = 1.5 * 1024 * 1024;
/** Of each support detail that the main process adds. */
export const MAX_DETAIL_CHARS = 2000;

export const hasFeedback = (message: string, pictures: number) => message.trim() !== '' || pictures > 0;
