import { useT } from '../../../words/use-t.ts';
import type { Pull } from '../../geometry/snapping.ts';
import { useEngine } from '../engine.ts';
import { useFrameSize } from '../frame-size.ts';
import { previewMessages } from '../preview-messages.ts';
import { boxStyle } from './box-style.ts';
import type { Graphic } from './graphics-at.ts';
import { outsidePart } from './outside-part.ts';
import { useBoxGestures } from './use-box-gestures.ts';

/** Which edges each handle pulls, across and down. The sides lie over the corners, which are near on a thin graphic. */
const HANDLES: readonly (readonly [at: string, pulls: readonly [Pull, Pull]])[] = [
  ['nw', [-1, -1]],
  ['ne', [1, -1]],
  ['se', [1, 1]],
  ['sw', [-1, 1]],
  ['n', [0, -1]],
  ['e', [1, 0]],
  ['s', [0, 1]],
  ['w', [-1, 0]],
];

/** A text is as high as its lines. */
const TEXT_HANDLES = HANDLES.filter(([, [across]]) => across !== 0);

/** Outlines the selected graphic, with the handles that resize and turn it. */
export function GraphicHandles({ graphic }: { graphic: Graphic }) {
  const t = useT();
  const { typing } = useEngine();
  const size = useFrameSize();
  const { move, resize, turn } = useBoxGestures();
  return (
    <div className="sv-outline" style={boxStyle(graphic.box)}>
      {/* What hangs past the frame can't be seen, but dragged back. It stays while a drag comes in from there. */}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the inspector does the same with the keyboard */}
      <div
        className="sv-outside"
        style={{ clipPath: outsidePart(graphic.box, size) ?? 'inset(50%)' }}
        onPointerDown={(press) => move(press, graphic)}
        onDoubleClick={() => graphic.kind === 'text' && typing.emit(graphic.id)}
      />
      {(graphic.kind === 'text' ? TEXT_HANDLES : HANDLES).map(([at, pulls]) => (
        <i key={at} className="sv-handle" data-at={at} onPointerDown={(press) => resize(press, graphic, pulls)} />
      ))}
      <i className="sv-turn" title={t(previewMessages.rotateHint)} onPointerDown={(press) => turn(press, graphic)} />
    </div>
  );
}
