/** What stands for a file that has no picture. */
export const MEDIA_ICONS = { video: 'i-track-video', audio: 'i-music', image: 'i-image' } as const;
