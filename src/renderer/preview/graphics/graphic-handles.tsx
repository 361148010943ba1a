import type { Overlay } from '../../../shared/project/overlay.ts';
import { useT } from '../../words/use-t.ts';
import { editorMessages } from '../../workspace/editor-messages.ts';
import { useFrameSize } from '../frame/frame-size.ts';
import type { Pull } from '../geometry/snapping.ts';
import { boxStyle } from './graphics-layer.tsx';
import { outsidePart } from './outside-part.ts';
import { useBoxGestures } from './use-box-gestures.ts';

/** Which edges each handle pulls, across and down. */
const HANDLES: readonly (readonly [at: string, pulls: readonly [Pull, Pull]])[] = [
  ['nw', [-1, -1]],
  ['n', [0, -1]],
  ['ne', [1, -1]],
  ['e', [1, 0]],
  ['se', [1, 1]],
  ['s', [0, 1]],
  ['sw', [-1, 1]],
  ['w', [-1, 0]],
];

/** Outlines the selected graphic, with the handles that resize and turn it. */
export function GraphicHandles({ graphic }: { graphic: Overlay }) {
  const t = useT();
  const size = useFrameSize();
  const { move, resize, turn } = useBoxGestures();
  return (
    <div className="sv-outline" style={boxStyle(graphic)}>
      {/* What hangs past the frame can't be seen, but dragged back. It stays while a drag comes in from there. */}
      <div
        className="sv-outside"
        style={{ clipPath: outsidePart(graphic, size) ?? 'inset(50%)' }}
        onPointerDown={(press) => move(press, graphic)}
      />
      {HANDLES.map(([at, pulls]) => (
        <i key={at} className="sv-handle" data-at={at} onPointerDown={(press) => resize(press, graphic, pulls)} />
      ))}
      <i className="sv-turn" title={t(editorMessages.rotateHint)} onPointerDown={(press) => turn(press, graphic)} />
    </div>
  );
}
