/**
 * Of a transport stream FFmpeg counts the time from the earliest of the streams that it reads. Pictures are therefore
 * read together with the sound, and sound together with the pictures: what begins later would be early alone.
 */
export const isTransportStream = (path: string) => /\.ts$/i.test(path);
