import { type CSSProperties, useEffect, useRef } from 'react';
import type { VideoLayer } from '../../../../shared/project/overlay.ts';
import { sourceAt } from '../../../../shared/project/time.ts';
import { mediaFileSrc } from '../../../frame/media-address.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { elementRate } from '../playback/element-rate.ts';
import { follower } from '../playback/follower.ts';
import { letGo } from '../playback/reel.ts';

/** The picture of a video layer, which waits on its first frame until its turn comes. Its sound comes from the mix. */
export function LayerVideo({ layer, style }: { layer: VideoLayer; style: CSSProperties }) {
  const { now, subscribe } = useEditor();
  const src = useEditorState(() => mediaFileSrc(layer.mediaId));
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    const element = video.current;
    if (!element) return;
    const { follow: keep, end } = follower(element);
    const follow = () => {
      const { time, playing, rate } = now();
      keep(sourceAt(layer, Math.max(time, layer.start)), playing && time >= layer.start, elementRate(rate));
    };
    follow();
    // Another file, such as the copy that plays, begins at its start.
    element.addEventListener('loadedmetadata', follow);
    const unsubscribe = subscribe(follow);
    return () => {
      element.removeEventListener('loadedmetadata', follow);
      unsubscribe();
      end();
    };
  }, [layer, now, subscribe]);
  useEffect(() => {
    const element = video.current;
    return () => {
      if (element) letGo(element);
    };
  }, []);
  return <video ref={video} src={src} style={style} muted playsInline preload="auto" />;
}
