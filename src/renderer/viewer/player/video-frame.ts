/** The shown picture as a JPEG data address; null where there is none. */
export function videoFrame(video: HTMLVideoElement, width = 320): string | null {
  if (!video.videoWidth || !video.videoHeight) return null;
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = Math.max(1, Math.round((width * video.videoHeight) / video.videoWidth));
  const pen = canvas.getContext('2d');
  if (!pen) return null;
  try {
    pen.drawImage(video, 0, 0, canvas.width, canvas.height);
    return canvas.toDataURL('image/jpeg', 0.8);
  } catch {
    return null;
  }
}
