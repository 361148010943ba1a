/*
 * Measures the frame's element and hands the size down through `FrameSize`, so that what is drawn
 * inside can fit itself to it. The main piece comes first and the join copies after it.
 */
import './frame.css';
import { useMoment } from '../engine.ts';
import { JoinCopies } from '../pieces/join-copies.tsx';
import { MainPiece } from '../pieces/main-piece.tsx';
import { Posed } from '../transitions/posed.tsx';
import { FrameSize, useMeasured } from './frame-size.ts';

/** The video's frame, with everything that the render will show in it. */
export function Frame() {
  const [measure, size] = useMeasured();
  const isPosed = useMoment(({ pose }) => pose !== undefined);
  return (
    <FrameSize value={size}>
      <div ref={measure} className="sv-frame" data-posed={isPosed}>
        <div className="sv-frame-content">
          <PosedMain />
          <JoinCopies />
        </div>
      </div>
    </FrameSize>
  );
}

function PosedMain() {
  // Undefined while nothing is posed; the wrapper stays even then.
  const pose = useMoment((moment) => moment.pose?.a);
  return (
    <Posed className="sv-main-piece" pose={pose} frames={0}>
      <MainPiece />
    </Posed>
  );
}
