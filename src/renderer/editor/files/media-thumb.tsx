/*
 * Shows the picture of a media file, and what the caller gives instead once that picture fails to
 * load.
 */
import { type CSSProperties, type ReactNode, useState } from 'react';
import { mediaThumbSrc } from '../../frame/media-address.ts';

interface MediaThumbProps {
  mediaId: string;
  style?: CSSProperties;
  /** For files that have none. */
  instead?: ReactNode;
}

/** A file's small picture. */
export function MediaThumb({ mediaId, style, instead }: MediaThumbProps) {
  const src = mediaThumbSrc(mediaId);
  // Keeps the address that failed, not a flag, so another mediaId gets its own try.
  const [failed, setFailed] = useState<string>();
  if (failed === src) return instead;
  return <img src={src} alt="" draggable={false} loading="lazy" style={style} onError={() => setFailed(src)} />;
}
