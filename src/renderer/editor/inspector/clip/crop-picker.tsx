/*
 * Shows the whole picture, as an image or a still of the video, with a box over the part that is
 * kept. A press notes the handle, the pointer and the crop; each move works out a new crop from
 * those and reports it as not final; the release reports the last one as final. The arrow keys
 * move the box too, each press being a final change.
 */
import './crop-picker.css';
import { type CSSProperties, type KeyboardEvent, type PointerEvent, useRef, useState } from 'react';
import { CROP_HANDLES, type CropBox, type CropHandle, dragCrop } from '../../../../shared/project/crop.ts';
import { type Media, sourceAspect } from '../../../../shared/project/media.ts';
import { mediaFileSrc } from '../../../frame/media-address.ts';
import { useT } from '../../../words/use-t.ts';
import { arrowTravel } from '../arrow-travel.ts';
import { BoxHandles, pressedHandle } from '../box-handles.tsx';
import { VideoStill } from '../video-still.tsx';
import { clipPanelMessages } from './clip-panel-messages.ts';

const SAME_FRAME_SECONDS = 0.04;

interface CropPickerProps {
  media: Media;
  /**
   * Left, top, right and bottom edges as shares of the picture, not a position with a size.
   */
  crop: CropBox;
  time: number | null;
  onChange: (crop: CropBox, final: boolean) => void;
}

/** The whole picture with a box over the part that shows, to be moved and resized. */
export function CropPicker({ media, crop, time, onChange }: CropPickerProps) {
  const t = useT();
  const frame = useRef<HTMLDivElement>(null);
  // What the press noted; null when no drag is on, which makes move() do nothing.
  const drag = useRef<{ handle: CropHandle; x: number; y: number; crop: CropBox }>(null);
  // The crop as drawn during a drag; null hands the box back to the crop prop.
  const [drawn, setDrawn] = useState<CropBox | null>(null);

  function press(event: PointerEvent<HTMLDivElement>) {
    if (event.button !== 0) return;
    event.preventDefault();
    event.stopPropagation();
    // preventDefault() above can keep the browser from focusing the box, so it is done by hand;
    // the arrow keys then work right after a press.
    event.currentTarget.focus({ preventScroll: true });
    // Keeps moves and the release coming here when the pointer leaves the box.
    event.currentTarget.setPointerCapture(event.pointerId);
    drag.current = { handle: pressedHandle(event), x: event.clientX, y: event.clientY, crop };
  }

  function move({ clientX, clientY }: PointerEvent) {
    const area = frame.current?.getBoundingClientRect();
    const from = drag.current;
    if (!from || !area) return;
    // Counts from the press, not from the last move, so steps cut short at an edge do not add up.
    // Distances are shares of the whole frame: 40 px across a frame of 400 px is 0.1.
    const next = dragCrop(from.crop, from.handle, (clientX - from.x) / area.width, (clientY - from.y) / area.height);
    setDrawn(next);
    onChange(next, false);
  }

  // Serves a cancelled pointer as well, which therefore keeps what was drawn. A press without a
  // move left drawn null and reports nothing.
  function release() {
    drag.current = null;
    setDrawn(null);
    if (drawn) onChange(drawn, true);
  }

  function nudge(event: KeyboardEvent) {
    const travel = arrowTravel(event, media);
    if (!travel) return;
    event.preventDefault();
    event.stopPropagation();
    onChange(dragCrop(crop, 'move', ...travel), true);
  }

  // An edge pair becomes a position and a size: [0.1, 0.2, 0.6, 0.9] is drawn at 10% and 20%, 50%
  // wide and 70% high.
  const [left, top, right, bottom] = drawn ?? crop;
  const inPercent = (share: number) => `${share * 100}%`;
  return (
    <div className="sv-control sv-crop">
      <div ref={frame} style={{ '--ratio': sourceAspect(media) } as CSSProperties}>
        {media.kind === 'image' ? (
          <img src={mediaFileSrc(media.id)} alt="" draggable={false} />
        ) : (
          <VideoStill mediaId={media.id} time={time} sameFrame={SAME_FRAME_SECONDS} />
        )}
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset does not take the keyboard */}
        <div
          role="group"
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys move it
          tabIndex={0}
          data-owns-arrows
          aria-label={t(clipPanelMessages.cropArea)}
          title={t(clipPanelMessages.cropHint)}
          className="sv-crop-box"
          style={{
            left: inPercent(left),
            top: inPercent(top),
            width: inPercent(right - left),
            height: inPercent(bottom - top),
          }}
          onPointerDown={press}
          onPointerMove={move}
          onPointerUp={release}
          onPointerCancel={release}
          onKeyDown={nudge}
        >
          <BoxHandles names={CROP_HANDLES} />
        </div>
      </div>
    </div>
  );
}
