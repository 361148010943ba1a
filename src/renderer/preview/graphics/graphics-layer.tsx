/*
 * Shows the images and video layers that the project has at the playhead, each in a box placed in
 * percent of the frame. The list is worked out anew from the moment's project and time, and a
 * press on a box starts moving it.
 */
import './graphics.css';
import type { CSSProperties } from 'react';
import { isVideoLayer, type Overlay } from '../../../shared/project/overlay.ts';
import { overlaysAt } from '../../../shared/project/queries.ts';
import { stackLayers } from '../../../shared/timeline/layer-rows.ts';
import { useEditorState } from '../../workspace/controller/editor-context.ts';
import { mediaFileSrc } from '../../workspace/files/media-address.ts';
import { useMoment } from '../engine.ts';
import { pictureStyle } from '../geometry/picture-style.ts';
import type { Box } from './box-gestures.ts';
import { LayerVideo } from './layer-video.tsx';
import { useBoxGestures } from './use-box-gestures.ts';

/** The graphics under the playhead, cut off at the frame's edge as in the rendered video. */
export function GraphicsLayer() {
  const layers = useMoment(({ project, time }) => {
    const shown = overlaysAt(project, time);
    // Later siblings paint over earlier ones, so video layers, in the order of their rows, lie
    // beneath all other graphics.
    return [...stackLayers(project, shown.filter(isVideoLayer)), ...shown.filter((item) => !isVideoLayer(item))];
  });
  const { move } = useBoxGestures();
  return (
    <div className="sv-graphics">
      {layers.map((layer) => (
        <div
          key={layer.id}
          className="sv-graphic"
          style={boxStyle(layer)}
          onPointerDown={(press) => move(press, layer)}
        >
          <Picture layer={layer} />
        </div>
      ))}
    </div>
  );
}

/**
 * `x` and `y` are the box's centre: x 50 with w 20 gives left 40%. CSS turns a box about its
 * centre too, so rotation leaves that point in place.
 */
export const boxStyle = ({ x, y, w, h, rotation }: Box): CSSProperties => ({
  left: `${x - w / 2}%`,
  top: `${y - h / 2}%`,
  width: `${w}%`,
  height: `${h}%`,
  rotate: rotation === 0 ? undefined : `${rotation}deg`,
});

const WHOLE_BOX = { x: 0, y: 0, w: 100, h: 100 };

function Picture({ layer }: { layer: Overlay }) {
  const src = useEditorState(() => mediaFileSrc(layer.mediaId));
  // The crop alone decides which part fills the box; `fill` lets the picture stretch instead of
  // keeping its own ratio.
  const style: CSSProperties = { ...pictureStyle(WHOLE_BOX, layer.crop), objectFit: 'fill', opacity: layer.opacity };
  if (isVideoLayer(layer)) return <LayerVideo layer={layer} style={style} />;
  return <img src={src} alt="" draggable={false} style={style} />;
}
