import './phone-screen.css';
import { type CSSProperties, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import type { Store } from '../stores/store.ts';
import { drawOverlay, wordsOf } from './draw-overlay.ts';
import { useAssets } from './drawing/assets.ts';
import type { MovingParts } from './drawing/paint.ts';
import { PHONES, type PhoneModel, screenBackground, screenBox } from './geometry/phones.ts';
import { videoRect } from './geometry/video-rect.ts';
import { placeOnPhone } from './moving/place-on-phone.ts';
import { ProgressLayer } from './moving/progress-layer.tsx';
import { SoundLayer } from './moving/sound-layer.tsx';
import { reelsGlass } from './reels/glass.ts';
import type { OverlayScene } from './scene/scene.ts';
import type { SceneOnPhone } from './scene/use-overlay-scene.ts';
import { useDeviceWidth } from './use-device-width.ts';
import { usePicture } from './use-picture.ts';

type Played = Pick<Store<number>, 'current' | 'subscribe'>;

/** Where a video stands that doesn't play. */
const STILL_PLAYED: Played = { current: () => 0.35, subscribe: () => () => {} };

interface PhoneScreenProps {
  /** Nothing for no phone. */
  shown: SceneOnPhone | undefined;
  playing: boolean;
  /** The share of the video that has played. */
  played?: Played;
  /** The video's frame, as wide as --frame-width says. */
  children: ReactNode;
}

interface Drawing {
  sceneText: string;
  scene: OverlayScene;
  moving: MovingParts;
}

/**
 * A phone around a video's frame, as large as fits. Without a phone the same two elements take no room: a frame that
 * moved to others would load its playing video anew.
 */
export function PhoneScreen({ shown, playing, played = STILL_PLAYED, children }: PhoneScreenProps) {
  const scene = shown?.scene;
  const sceneText = scene ? JSON.stringify(scene) : '';
  const [measure, deviceWidth] = useDeviceWidth();
  // A phone that nobody sees loads nothing.
  const isReady = useAssets(scene && deviceWidth > 0 ? wordsOf(scene) : '');
  const picture = usePicture(shown?.picture);
  const soundPicture = usePicture(shown?.soundPicture);
  const canvas = useRef<HTMLCanvasElement>(null);
  const [drawing, setDrawing] = useState<Drawing>();
  useLayoutEffect(() => {
    if (!canvas.current || !sceneText || !isReady || deviceWidth === 0) return;
    const drawn = JSON.parse(sceneText) as OverlayScene;
    const { W, H } = PHONES[drawn.look.phone];
    canvas.current.width = deviceWidth;
    canvas.current.height = Math.round((deviceWidth * H) / W);
    const moving = drawOverlay(canvas.current, drawn, { picture, soundPicture });
    setDrawing({ sceneText, scene: drawn, moving });
  }, [sceneText, isReady, deviceWidth, picture, soundPicture]);

  const off = scene ? '' : ' phone-off';
  const phone = PHONES[scene?.look.phone ?? 'iphone'];
  // What moves would stand in the wrong place over the drawing of another scene.
  const { sound, progress } = (drawing?.sceneText === sceneText && drawing.moving) || {};
  return (
    <div
      ref={measure}
      className={`phone${off}`}
      data-app={scene?.app}
      data-phone={scene?.look.phone}
      data-playing={playing || undefined}
      style={scene && phoneStyle(scene, phone)}
    >
      <div className={`phone-box${off}`} style={scene && boxStyle(scene, phone)}>
        {children}
      </div>
      {scene && (
        <>
          {scene.app === 'reels' && scene.look.phone === 'iphone' && scene.look.parts.reels.nav && (
            <div className="app-glass" style={placeOnPhone(reelsGlass(phone), phone)} />
          )}
          <canvas ref={canvas} className="app-overlay" />
          {drawing && sound && <SoundLayer scene={drawing.scene} run={sound} deviceWidth={deviceWidth} />}
          {progress && <ProgressLayer phone={phone} run={progress} played={played} />}
        </>
      )}
    </div>
  );
}

function phoneStyle({ app, aspect }: OverlayScene, phone: PhoneModel): CSSProperties {
  const { W, H, radius } = phone;
  return {
    '--phone-ratio': W / H,
    '--frame-share': videoRect(app, phone, aspect).w / W,
    '--phone-corners': `${(radius / W) * 100}% / ${(radius / H) * 100}%`,
    background: screenBackground(app, phone),
  } as CSSProperties;
}

/** The part of the screen that cuts the video off, and where in it the frame stands. */
function boxStyle({ app, aspect }: OverlayScene, phone: PhoneModel): CSSProperties {
  const { top, bottom } = screenBox(app, phone);
  const video = videoRect(app, phone, aspect);
  return {
    top: `${(top / phone.H) * 100}%`,
    height: `${((bottom - top) / phone.H) * 100}%`,
    '--frame-left': `${(video.x / phone.W) * 100}%`,
    '--frame-top': `${((video.y - top) / (bottom - top)) * 100}%`,
  } as CSSProperties;
}
