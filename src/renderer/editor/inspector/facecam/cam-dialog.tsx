/*
 * Shows the cams on a large still in a dialog, with buttons for drawing and zooming and a slider
 * that picks the moment. The dialog keeps the moment, the active cam and whether one is being
 * drawn; the cams themselves stay with the caller and are passed on to CamFrame. useFrameZoom
 * holds the zoom and works on the two elements behind view and frame. No draft is kept, so Done
 * does nothing but close.
 */
import './cam-dialog.css';
import { type CSSProperties, type PointerEvent, useRef, useState } from 'react';
import { clamp } from '../../../../shared/clamp.ts';
import { formatTime } from '../../../frame/display-formats.ts';
import { Modal } from '../../../widgets/modal.tsx';
import { RangeInput } from '../../../widgets/range-input.tsx';
import { commonMessages } from '../../../words/common-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { facecamMessages } from '../../facecams/facecam-messages.ts';
import { followPointer } from '../../timeline/gestures/follow-pointer.ts';
import { editorMessages } from '../../words/editor-messages.ts';
import { CamFrame, type CamPicking } from './cam-frame.tsx';
import { DrawButton } from './draw-button.tsx';
import type { FrameZoom } from './frame-zoom.ts';
import { useFrameZoom } from './use-frame-zoom.ts';

/**
 * Percent of the picture's own size, or 'fit'. A zoom that is none of these lights no button and
 * is written out beside them.
 */
const ZOOM_BUTTONS: readonly FrameZoom[] = ['fit', 100, 200];
/**
 * Used for the slider's step when the media has no frame rate of its own.
 */
const USUAL_FPS = 30;

interface CamDialogProps extends CamPicking {
  /**
   * Only the moment to open at: it is read once into state, and the slider moves that state from
   * then on.
   */
  time: number;
  /** The seconds of the file that the facecam lasts for. */
  range: readonly [from: number, to: number];
  onClose: () => void;
}

/** The cams on a large still, which can be zoomed and taken from any moment of the facecam. */
export function CamDialog({ time: first, range, onClose, ...picking }: CamDialogProps) {
  const t = useT();
  const { media, cams } = picking;
  const view = useRef<HTMLDivElement>(null);
  const frame = useRef<HTMLDivElement>(null);
  const [time, setTime] = useState(first);
  const [isDrawing, setDrawing] = useState(false);
  // The index of the picked cam: the first at opening, or null when there are none.
  const [active, setActive] = useState(cams.length > 0 ? 0 : null);
  const { zoom, zoomOnto } = useFrameZoom(view, frame, media);
  // The range may reach past the file. With 10 s of media, 8 to 14 becomes 8 to 10, while 12 to 14
  // becomes 10 to 10, which disables the slider. The end is clamped from the start, so it cannot
  // come before it.
  const from = clamp(range[0], 0, media.duration);
  const to = clamp(range[1], from, media.duration);

  function pan(press: PointerEvent<HTMLElement>) {
    const scroller = view.current;
    if (!scroller) return;
    // Scroll and pointer are added up once at the press; taking the pointer away again makes the
    // picture follow it. Scrolled to 100 and pressed at 300 gives 400, so a pointer at 250 scrolls
    // to 150.
    const start = { x: scroller.scrollLeft + press.clientX, y: scroller.scrollTop + press.clientY };
    const move = ({ clientX, clientY }: MouseEvent) => scroller.scrollTo(start.x - clientX, start.y - clientY);
    followPointer(press.currentTarget, press.nativeEvent, move, () => {});
  }
  // Zooms onto the middle of the active cam: a box of [0.7, 0.1, 0.9, 0.3] gives about 0.8 and
  // 0.2. With none active the index is -1, which finds no box, and zoomOnto() gets no point.
  function zoomTo(next: FrameZoom) {
    const [left, top, right, bottom] = cams[active ?? -1]?.box ?? [];
    const isPicked = left !== undefined && top !== undefined && right !== undefined && bottom !== undefined;
    zoomOnto(next, isPicked ? [(left + right) / 2, (top + bottom) / 2] : undefined);
  }

  const inPercent = (value: number) => `${Math.round(value)}%`;
  // Zoomed, the still gets a width in pixels: 1920 at 200 is 3840px. Fitted, it gets no width and
  // no panning. Drawing switches itself off after one cam. The slider moves by one frame, 0.04 s
  // at 25 frames a second.
  return (
    <Modal
      className="sv-cam-dialog"
      title={t(facecamMessages.adjustFacecam)}
      onClose={onClose}
      footer={
        <button type="button" className="btn sv-main" onClick={onClose}>
          {t(commonMessages.done)}
        </button>
      }
    >
      <div className="sv-cam-tools">
        <DrawButton isOn={isDrawing} onChange={setDrawing} />
        {zoom !== 'fit' && !ZOOM_BUTTONS.includes(zoom) && <output>{inPercent(zoom)}</output>}
        <fieldset className="segp" aria-label={t(facecamMessages.zoom)}>
          {ZOOM_BUTTONS.map((value) => (
            <button
              key={value}
              type="button"
              className={value === zoom ? 'on' : undefined}
              aria-pressed={value === zoom}
              onClick={() => zoomTo(value)}
            >
              {value === 'fit' ? t(editorMessages.fit) : inPercent(value)}
            </button>
          ))}
        </fieldset>
      </div>
      <div
        ref={view}
        className="sv-cam-view"
        data-fits={zoom === 'fit'}
        style={{ '--width': zoom === 'fit' ? undefined : `${(media.width * zoom) / 100}px` } as CSSProperties}
      >
        <div>
          <CamFrame
            {...picking}
            ref={frame}
            time={time}
            active={active}
            onActive={setActive}
            isDrawing={isDrawing}
            onDrawn={() => setDrawing(false)}
            onPan={zoom === 'fit' ? undefined : pan}
          />
        </div>
      </div>
      <div className="sv-cam-scrubber">
        <span>{t(facecamMessages.frame)}</span>
        <RangeInput
          aria-label={t(facecamMessages.frame)}
          aria-valuetext={formatTime(time)}
          min={from}
          max={to}
          step={1 / (media.fps ?? USUAL_FPS)}
          value={time}
          disabled={to <= from}
          onChange={(event) => setTime(Number(event.target.value))}
        />
        <output>{formatTime(time)}</output>
      </div>
    </Modal>
  );
}
