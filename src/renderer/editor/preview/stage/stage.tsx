/*
 * Lays out the preview: a scrolling view with the phone and the frame in it, and the notes beside
 * that view so that they don't scroll away. Sizes reach the stylesheet as custom properties,
 * worked out from the aspect ratio, the zoom and how far graphics stick out of the frame. The
 * parent owns the zoom and the outer element, while the wheel and the kept scroll position work on
 * the inner view.
 */
import './stage.css';
import { type CSSProperties, type RefObject, useRef } from 'react';
import { ASPECT_RATIO } from '../../../../shared/project/settings.ts';
import { PhoneScreen } from '../../../phone/phone-screen.tsx';
import { useEditorState, useProject } from '../../controller/editor-context.ts';
import { graphicsReach } from '../../geometry/constraints.ts';
import { useMoment } from '../engine.ts';
import { graphicsAt } from '../graphics/graphics-at.ts';
import { Frame } from './frame.tsx';
import { StageNotes } from './stage-notes.tsx';
import { useKeptView } from './use-kept-view.ts';
import { usePhone } from './use-phone.ts';
import { useWheelZoom } from './use-wheel-zoom.ts';
import { type Zoom, zoomScale } from './zoom.ts';

interface StageProps {
  /** What the whole screen can show. */
  stage: RefObject<HTMLDivElement | null>;
  zoom: Zoom;
  onZoom: (zoom: Zoom) => void;
}

/** The room around the frame, which scrolls as soon as the frame is zoomed. */
export function Stage({ stage, zoom, onZoom }: StageProps) {
  const { aspect } = useProject().settings;
  const ratio = ASPECT_RATIO[aspect];
  const { shown, played } = usePhone();
  const playing = useEditorState((state) => state.playing);
  // Room for graphics past the frame is made only for a zoomed frame without a phone around it.
  const reach = useMoment(({ project, time }) => {
    if (zoom === 'fit' || shown) return { x: 0, y: 0 };
    return graphicsReach(
      graphicsAt(project, time).map(({ box }) => box),
      ratio,
    );
  });
  // useKeptView watches this element's first child for changes of size, so the room has to stay
  // the first one in it.
  const view = useRef<HTMLDivElement>(null);
  useWheelZoom(view, zoom, onZoom);
  useKeptView(view, zoom);
  const layout = {
    '--ratio': ratio,
    '--zoom': zoomScale(zoom),
    '--reach-x': reach.x,
    '--reach-y': reach.y,
    // Handles stand around what reaches past the frame.
    '--handles': reach.x > 0 || reach.y > 0 ? 1 : 0,
  } as CSSProperties;
  return (
    <div ref={stage} className="sv-stage" style={layout} data-fits={zoom === 'fit'}>
      <div ref={view} className="sv-stage-view">
        <div className="sv-stage-room">
          <PhoneScreen shown={shown} playing={playing} played={played}>
            <Frame />
          </PhoneScreen>
        </div>
      </div>
      <StageNotes />
    </div>
  );
}
