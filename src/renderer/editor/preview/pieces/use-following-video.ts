import { type RefCallback, useCallback, useRef } from 'react';
import type { JoinWindow } from '../../../../shared/project/transition-windows.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { copyStep } from '../playback/copy-step.ts';
import { hasFrame } from '../playback/film.ts';
import { letGo, setRate, start } from '../playback/reel.ts';
import { seek } from '../playback/seek.ts';

const FRAME_EVENTS = ['loadeddata', 'canplay', 'playing', 'seeked'];

/** A video of a join's incoming piece that keeps with the playhead. It tells whenever it has a frame to show. */
export function useFollowingVideo(
  join: JoinWindow,
  length: number,
  onFrame: () => void,
): RefCallback<HTMLVideoElement> {
  const { now, subscribe } = useEditor();
  const latest = useRef({ join, length, onFrame });
  latest.current = { join, length, onFrame };
  return useCallback(
    (video) => {
      if (!video) return;
      const follow = () => {
        const { time, playing, rate } = now();
        const { join, length } = latest.current;
        const step = copyStep({ clip: join.b, from: join.from, length, time, playing, rate }, video);
        if (step.seek !== undefined) seek(video, step.seek);
        setRate(video, step.rate);
        if (step.isRunning) start(video);
        else video.pause();
      };
      const listening = new AbortController();
      const { signal } = listening;
      const tell = () => {
        follow();
        if (hasFrame(video)) latest.current.onFrame();
      };
      for (const event of FRAME_EVENTS) video.addEventListener(event, tell, { signal });
      video.addEventListener('loadedmetadata', follow, { signal });
      const unsubscribe = subscribe(follow);
      follow();
      return () => {
        listening.abort();
        unsubscribe();
        letGo(video);
      };
    },
    [now, subscribe],
  );
}
