import './graphics.css';
import type { CSSProperties } from 'react';
import { isVideoLayer, type Overlay } from '../../../../shared/project/overlay.ts';
import type { Shape } from '../../../../shared/project/shape.ts';
import { isUnder } from '../../../../shared/project/time.ts';
import { mediaFileSrc } from '../../../frame/media-address.ts';
import { shapeStyle } from '../../../text/drawing/draw-shape.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { pictureStyle } from '../../geometry/picture-style.ts';
import { useEngine, useMoment } from '../engine.ts';
import { useFrameSize } from '../frame-size.ts';
import { READY_BEFORE } from '../playback/staging.ts';
import { TextEditor } from '../typing/text-editor.tsx';
import { useTyping } from '../typing/use-typing.ts';
import { boxStyle } from './box-style.ts';
import { type Graphic, graphicsAt } from './graphics-at.ts';
import { LayerVideo } from './layer-video.tsx';
import { TextCanvas } from './text-canvas.tsx';
import { useBoxGestures } from './use-box-gestures.ts';

/** The graphics under the playhead, cut off at the frame's edge as in the rendered video. */
export function GraphicsLayer() {
  // A video needs a while to find its first frame.
  const graphics = useMoment(({ project, time }) => graphicsAt(project, time, READY_BEFORE));
  return (
    <div className="sv-graphics">
      {graphics.map((graphic) => (
        <GraphicBox key={graphic.id} graphic={graphic} />
      ))}
    </div>
  );
}

function GraphicBox({ graphic }: { graphic: Graphic }) {
  const { kind, id, item, box } = graphic;
  const editor = useEditor();
  const { typing } = useEngine();
  const isTyping = useTyping(id);
  const isComing = useMoment(({ time }) => !isUnder(item, time));
  const { move } = useBoxGestures();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the inspector does the same with the keyboard
    <div
      className="sv-graphic"
      data-coming={isComing}
      style={boxStyle(box)}
      onPointerDown={(press) => move(press, graphic)}
      onDoubleClick={() => {
        if (kind !== 'text') return;
        editor.select(id);
        typing.emit(id);
      }}
    >
      {kind === 'picture' && <Picture layer={item} />}
      {kind === 'shape' && <ShapeFill shape={item} />}
      {kind === 'text' && <TextCanvas text={item} isTyping={isTyping} />}
      {kind === 'text' && isTyping && <TextEditor text={item} onDone={() => typing.emit(null)} />}
    </div>
  );
}

const WHOLE_BOX = { x: 0, y: 0, w: 100, h: 100 };

function Picture({ layer }: { layer: Overlay }) {
  const src = useEditorState(() => mediaFileSrc(layer.mediaId));
  const style: CSSProperties = { ...pictureStyle(WHOLE_BOX, layer.crop), objectFit: 'fill', opacity: layer.opacity };
  if (isVideoLayer(layer)) return <LayerVideo layer={layer} style={style} />;
  return <img src={src} alt="" draggable={false} style={style} />;
}

function ShapeFill({ shape }: { shape: Shape }) {
  const { width, height } = useFrameSize();
  const look = shapeStyle(shape, (shape.w / 100) * width, (shape.h / 100) * height);
  return <div className="sv-shape" style={{ ...look, opacity: shape.opacity }} />;
}
