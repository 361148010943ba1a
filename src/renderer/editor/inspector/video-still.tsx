import { useEffect, useRef } from 'react';
import { mediaFileSrc } from '../../frame/media-address.ts';
import { placeOf, seek } from '../preview/playback/seek.ts';

interface VideoStillProps {
  mediaId: string;
  /** The second of the file; null leaves the frame that shows. */
  time: number | null;
  /** A time so close to the frame that shows is that frame. */
  sameFrame: number;
}

export function VideoStill({ mediaId, time, sameFrame }: VideoStillProps) {
  const video = useRef<HTMLVideoElement>(null);
  const show = (wanted: number | null) => {
    const { current } = video;
    if (!current || wanted === null || Math.abs(placeOf(current) - wanted) <= sameFrame) return;
    seek(current, wanted);
  };
  useEffect(() => show(time));
  return (
    <video
      ref={video}
      src={mediaFileSrc(mediaId)}
      muted
      playsInline
      preload="auto"
      onLoadedMetadata={() => show(time)}
    />
  );
}
