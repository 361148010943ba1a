/*
 * Shows a transition as a small sample between two pictures, which rests at a telling point and
 * plays in a loop while the pointer is over it. LookTile decides whether it plays, useProgress
 * turns that into a share from 0 to 1, and Sample turns the share into a pose for each picture.
 * With reduced motion the tile stays at rest, but can still be clicked or dragged.
 */
import './look-tile.css';
import { useEffect, useId, useRef, useState } from 'react';
import { clamp } from '../../../../shared/clamp.ts';
import type { TransitionLook } from '../../../../shared/project/transition.ts';
import { type Pose, transitionPose } from '../../../../shared/project/transition-pose.ts';
import { OUTPUT_SIZE } from '../../../../shared/render/output.ts';
import { reducedMotion } from '../../../themes/reduced-motion.ts';
import { pressToDrag } from '../../../widgets/drag.ts';
import { useT } from '../../../words/use-t.ts';
import { LOOK_LABELS } from '../../words/look-labels.ts';
import nightCity from './night-city.svg';
import { PoseFilter } from './pose-filter.tsx';
import { needsFilter, poseStyle } from './pose-style.ts';
import sunset from './sunset.svg';

/** How far through its transition a look shows best. */
const RESTING: Record<TransitionLook, number> = {
  crossfade: 0.5,
  black: 0.3,
  flash: 0.42,
  slide: 0.45,
  swipe: 0.42,
  zoom: 0.35,
  glitch: 0.3,
  shake: 0.3,
  blur: 0.45,
  cover: 0.5,
  pixelate: 0.35,
};

/** One round of a playing tile: both pictures rest, and the look plays between. In seconds. */
const ROUND = { lead: 0.1, look: 0.5, tail: 0.35 } as const;

interface LookTileProps {
  look: TransitionLook;
  /** It is the selected transition's. */
  on: boolean;
  onApply: (look: TransitionLook) => void;
}

/** A transition to choose or to drag onto the timeline, which plays under the pointer. */
export function LookTile({ look, on, onApply }: LookTileProps) {
  const t = useT();
  const [isPlaying, setIsPlaying] = useState(false);
  return (
    <button
      type="button"
      className="sv-look"
      aria-pressed={on}
      onClick={() => onApply(look)}
      onPointerDown={(press) => pressToDrag(press, { item: { kind: 'transition', id: look } })}
      onPointerEnter={() => setIsPlaying(!reducedMotion())}
      onPointerLeave={() => setIsPlaying(false)}
    >
      <Sample look={look} progress={useProgress(isPlaying, RESTING[look])} />
      {t(LOOK_LABELS[look])}
    </button>
  );
}

/**
 * Gives the resting share until playing starts, then a new one for each animation frame.
 */
function useProgress(isPlaying: boolean, resting: number): number {
  const [progress, setProgress] = useState(resting);
  useEffect(() => {
    if (!isPlaying) return;
    const started = performance.now();
    const play = () => {
      const seconds = (performance.now() - started) / 1000;
      const inRound = seconds % (ROUND.lead + ROUND.look + ROUND.tail);
      // A round lasts 0.95 s. At 0.35 s the share is (0.35 - 0.1) / 0.5 = 0.5; clamping holds it
      // at 0 during the lead and at 1 from 0.6 s to the end of the round.
      setProgress(clamp((inRound - ROUND.lead) / ROUND.look, 0, 1));
      frame = requestAnimationFrame(play);
    };
    // Declared after play, which is fine because play first runs in a later frame. Each frame
    // stores its successor here, so the cleanup cancels the one that is still pending.
    let frame = requestAnimationFrame(play);
    return () => {
      cancelAnimationFrame(frame);
      setProgress(resting);
    };
  }, [isPlaying, resting]);
  return progress;
}

/** A sunset that goes over to a city at night. */
function Sample({ look, progress }: { look: TransitionLook; progress: number }) {
  const frame = useRef<HTMLSpanElement>(null);
  // Stays 0 until the observer has measured the sample.
  const [side, setSide] = useState(0);
  useEffect(() => {
    const sizes = new ResizeObserver(() => setSide(frame.current?.clientWidth ?? 0));
    if (frame.current) sizes.observe(frame.current);
    return () => sizes.disconnect();
  }, []);
  // The last argument is the time within the look in seconds: halfway through it is 0.25.
  const { a, b, white } = transitionPose({ look }, progress, progress * ROUND.look);
  return (
    <span ref={frame} className="sv-sample">
      <Side picture={sunset} pose={a} side={side} />
      <Side picture={nightCity} pose={b} side={side} />
      {white > 0 && <i style={{ opacity: white }} />}
    </span>
  );
}

function Side({ picture, pose, side }: { picture: string; pose: Pose; side: number }) {
  // Filters are found by id in the whole document, so every picture of every tile needs its own.
  const id = useId();
  // The filter needs a size in pixels, so none is used before the first measurement. The same flag
  // decides whether the filter is drawn and whether the style refers to it, which keeps the two in
  // step.
  const isFiltered = side > 0 && needsFilter(pose);
  return (
    <>
      {isFiltered && (
        <svg width="0" height="0" aria-hidden="true">
          <PoseFilter id={id} pose={pose} width={side} height={side} output={OUTPUT_SIZE['1:1']} />
        </svg>
      )}
      <img src={picture} alt="" draggable={false} style={poseStyle(pose, isFiltered ? id : undefined)} />
    </>
  );
}
