import { type CSSProperties, useEffect, useRef } from 'react';
import type { VideoLayer } from '../../../shared/project/overlay.ts';
import { sourceAt } from '../../../shared/project/time.ts';
import { useEditor, useEditorState } from '../../workspace/controller/editor-context.ts';
import { mediaFileSrc } from '../../workspace/files/media-address.ts';
import { elementRate } from '../playback/element-rate.ts';
import { keepInStep } from '../playback/keep-in-step.ts';
import { letGo } from '../playback/reel.ts';

/** The picture of a video layer. Its sound comes from the mix. */
export function LayerVideo({ layer, style }: { layer: VideoLayer; style: CSSProperties }) {
  const { now, subscribe } = useEditor();
  const src = useEditorState(() => mediaFileSrc(layer.mediaId));
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    const element = video.current;
    if (!element) return;
    const follow = () => {
      const { time, playing, rate } = now();
      keepInStep(element, sourceAt(layer, time), playing, elementRate(rate));
    };
    follow();
    return subscribe(follow);
  }, [layer, now, subscribe]);
  useEffect(() => {
    const element = video.current;
    return () => {
      if (element) letGo(element);
    };
  }, []);
  return <video ref={video} src={src} style={style} muted playsInline preload="auto" />;
}
