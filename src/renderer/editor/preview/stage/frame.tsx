import './frame.css';
import type { PointerEvent, ReactNode } from 'react';
import { useStore } from '../../../stores/store.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { pictureSpace } from '../../geometry/picture-space.ts';
import { SnapGuides } from '../../geometry/snap-guides.tsx';
import { CaptionLayer } from '../captions/caption-layer.tsx';
import { useEngine, useMoment } from '../engine.ts';
import { FrameSize, useMeasured } from '../frame-size.ts';
import { holdGesture } from '../gesture.ts';
import { GraphicsLayer } from '../graphics/graphics-layer.tsx';
import { JoinCopies } from '../pieces/join-copies.tsx';
import { MainPiece } from '../pieces/main-piece.tsx';
import { movePicture } from '../pieces/picture-gestures.ts';
import { edgeLook } from '../transitions/edge-look.ts';
import { Posed } from '../transitions/posed.tsx';
import { CopyNotice } from './copy-notice.tsx';
import { Selection } from './selection.tsx';

/** The video's frame, with everything that the render will show in it. */
export function Frame() {
  const [measure, size] = useMeasured();
  const isPosed = useMoment(({ project, time, pose }) => pose !== undefined || edgeLook(project, time) !== undefined);
  return (
    <FrameSize value={size}>
      <div ref={measure} className="sv-frame" data-posed={isPosed} onPointerDown={usePicturePress()}>
        <Content>
          <PosedMain />
          <JoinCopies />
          <GuidesOfGesture />
          <GraphicsLayer />
          <CaptionLayer />
          <Selection />
        </Content>
        <CopyNotice />
      </div>
    </FrameSize>
  );
}

/** All that comes out of black at the beginning of the edit, and goes into black at its end. */
function Content({ children }: { children: ReactNode }) {
  const look = useMoment(({ project, time }) => edgeLook(project, time));
  return (
    <>
      <Posed className="sv-frame-content" pose={look?.content}>
        {children}
      </Posed>
      {look?.black && <Posed className="sv-black" pose={look.black} />}
      {look && look.white > 0 && <div className="sv-white" style={{ opacity: look.white }} />}
    </>
  );
}

function PosedMain() {
  const pose = useMoment((moment) => moment.pose?.a);
  return (
    <Posed className="sv-main-piece" pose={pose}>
      <MainPiece />
    </Posed>
  );
}

function GuidesOfGesture() {
  const { guides } = useEngine();
  return <SnapGuides guides={useStore(guides)} />;
}

/** A press beside everything else moves the picture of the selected clip; without one it ends the selection. */
function usePicturePress() {
  const editor = useEditor();
  const engine = useEngine();
  return (press: PointerEvent<HTMLElement>) => {
    const { project, selection } = editor.now();
    const { clip, layoutAt } = engine.showing.now();
    if (!project || press.button !== 0) return;
    if (!clip || clip.id !== selection.at(-1)) return editor.select(null);
    const framed = {
      ...pictureSpace(project, clip, layoutAt),
      clip,
      frame: press.currentTarget.getBoundingClientRect(),
    };
    holdGesture({ editor, engine }, press, (start, { dx, dy }) => movePicture(start, framed, dx, dy));
  };
}
