import { type CSSProperties, useEffect, useRef } from 'react';
import type { VideoLayer } from '../../../shared/project/overlay.ts';
import { sourceAt } from '../../../shared/project/time.ts';
import { useEditor, useEditorState } from '../../workspace/controller/editor-context.ts';
import { mediaFileSrc } from '../../workspace/files/media-address.ts';
import { elementRate } from '../playback/element-rate.ts';
import { keepInStep } from '../playback/keep-in-step.ts';
import { letGo, setRate, start, timeSearches } from '../playback/reel.ts';
import { seek } from '../playback/seek.ts';

/** How far off the playhead a playing layer is left alone, in seconds. */
const DRIFT = 0.15;

/** The picture of a video layer, which waits on its first frame until its turn comes. Its sound comes from the mix. */
export function LayerVideo({ layer, style }: { layer: VideoLayer; style: CSSProperties }) {
  const { now, subscribe } = useEditor();
  const src = useEditorState(() => mediaFileSrc(layer.mediaId));
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    const element = video.current;
    if (!element) return;
    const search = { took: 0 };
    const stopTiming = timeSearches(element, search);
    const follow = () => {
      const { time, playing, rate } = now();
      const at = sourceAt(layer, Math.max(time, layer.start));
      if (!playing || time < layer.start) return keepInStep(element, at, false, elementRate(rate));
      setRate(element, elementRate(rate));
      // At the end of its file it would begin anew.
      if (!element.ended) start(element);
      // A search that is broken off shows nothing, and the playhead goes on while it lasts.
      if (!element.seeking && Math.abs(element.currentTime - at) > DRIFT) seek(element, at + search.took * rate);
    };
    follow();
    // Another file, such as the copy that plays, begins at its start.
    element.addEventListener('loadedmetadata', follow);
    const unsubscribe = subscribe(follow);
    return () => {
      element.removeEventListener('loadedmetadata', follow);
      unsubscribe();
      stopTiming();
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
