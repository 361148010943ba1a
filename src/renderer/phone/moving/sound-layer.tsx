import './moving.css';
import { useLayoutEffect, useRef } from 'react';
import { paintFor, type SoundRun } from '../drawing/paint.ts';
import { text, tw } from '../drawing/text.ts';
import { PHONES } from '../geometry/phones.ts';
import type { OverlayScene } from '../scene/scene.ts';
import { placeOnPhone } from './place-on-phone.ts';

/** Between the end of the words and their next beginning, in points. */
const SOUND_GAP = 16.75;
/** In sizes of the letters: the baseline below the layer's top, and the layer's height. */
const SOUND_ABOVE = 1.2;
const SOUND_HEIGHT = 1.7;

interface SoundLayerProps {
  scene: OverlayScene;
  run: SoundRun;
  /** Of the phone, in pixels of the screen. */
  deviceWidth: number;
}

/** The sound line: its words follow each other through a window for as long as the video plays. */
export function SoundLayer({ scene, run, deviceWidth }: SoundLayerProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  useLayoutEffect(() => {
    if (!canvas.current) return;
    const length = drawSoundRun(canvas.current, scene, run, deviceWidth);
    canvas.current.style.width = `${(length / run.width) * 100}%`;
  }, [scene, run, deviceWidth]);
  const { x, baseline, width, style } = run;
  const box = { x, y: baseline - style.size * SOUND_ABOVE, w: width, h: style.size * SOUND_HEIGHT };
  return (
    <div className="app-sound" style={placeOnPhone(box, PHONES[scene.look.phone])}>
      <canvas ref={canvas} />
    </div>
  );
}

/** Draws the words twice, so that the second ones can take the place of the first. Answers the length in points. */
function drawSoundRun(canvas: HTMLCanvasElement, scene: OverlayScene, run: SoundRun, deviceWidth: number): number {
  const ctx = canvas.getContext('2d');
  if (!ctx) return 0;
  const p = paintFor(ctx, scene);
  const { size } = run.style;
  const scale = deviceWidth / p.d.W;
  const copy = tw(p, run.text, run.style) + SOUND_GAP;
  canvas.width = Math.ceil(2 * copy * scale);
  canvas.height = Math.ceil(size * SOUND_HEIGHT * scale);
  ctx.scale(scale, scale);
  for (const x of [0, copy]) text(p, run.text, x, size * SOUND_ABOVE, run.style, 'left', { always: true });
  return 2 * copy;
}
