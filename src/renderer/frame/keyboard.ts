/** Decides how keys are labelled and which ones the hints name. */
export const keyboard: 'mac' | 'pc' = navigator.userAgent.includes('Macintosh') ? 'mac' : 'pc';
