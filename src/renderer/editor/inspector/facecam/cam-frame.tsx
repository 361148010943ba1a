import './cam-frame.css';
import { type CSSProperties, type KeyboardEvent, type PointerEvent, type Ref, useRef } from 'react';
import { dragCrop } from '../../../../shared/project/crop.ts';
import type { Cam } from '../../../../shared/project/facecam.ts';
import { type Media, sourceAspect } from '../../../../shared/project/media.ts';
import { keyOf } from '../../../../shared/settings/key-of.ts';
import { shortcutFor } from '../../../../shared/settings/keymap.ts';
import { keymapNow } from '../../../frame/keymap.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { facecamMessages } from '../../facecams/facecam-messages.ts';
import { followPointer } from '../../timeline/gestures/follow-pointer.ts';
import { arrowTravel } from '../arrow-travel.ts';
import { BoxHandles, pressedHandle } from '../box-handles.tsx';
import { VideoStill } from '../video-still.tsx';
import { drawnBox, MIN_SIZE, offeredCams, type Point } from './cam-boxes.ts';
import { pointIn } from './use-frame-zoom.ts';

const CORNERS = ['nw', 'ne', 'se', 'sw'] as const;
const USUAL_FPS = 30;

/** What the small and the large picker share with the panel. */
export interface CamPicking {
  media: Media;
  cams: readonly Cam[];
  /** Cams that were found and can be used as well. */
  found: readonly Cam[];
  /** All cams as they are now; a change that is not final only shows. */
  onChange: (cams: Cam[], final: boolean) => void;
  onRemove: (index: number) => void;
}

interface CamFrameProps extends CamPicking {
  ref: Ref<HTMLDivElement>;
  /** The second of the file to show. */
  time: number;
  /** The cam whose handles show. */
  active: number | null;
  onActive: (index: number | null) => void;
  /** The next press begins a new cam. */
  isDrawing: boolean;
  onDrawn: () => void;
  /** Given where a press beside the cams moves the picture. */
  onPan?: ((press: PointerEvent<HTMLElement>) => void) | undefined;
  onDoubleClick?: () => void;
}

/** A still of the video with its cams on it, to be moved, resized, drawn and removed. */
export function CamFrame(props: CamFrameProps) {
  const { ref, media, time, cams, found, active, onActive, isDrawing, onDrawn, onPan, onChange, onRemove } = props;
  const t = useT();
  /** A cam that was just added takes the keyboard as soon as it is there. */
  const added = useRef<number>(null);
  const takeKeyboard = (element: HTMLElement | null, index: number) => {
    if (!element || added.current !== index) return;
    element.focus({ preventScroll: true });
    added.current = null;
  };

  /** Reports what the pointer makes of the cams: while it is held, and once more when it lets go. */
  function drag(press: PointerEvent<HTMLElement>, shape: (from: Point, to: Point) => Cam[]) {
    const frame = press.currentTarget.closest<HTMLElement>('.sv-cam-frame');
    if (!frame) return;
    press.stopPropagation();
    const from = pointIn(frame, [press.clientX, press.clientY]);
    let last: Cam[] | undefined;
    const move = ({ clientX, clientY }: MouseEvent) => {
      const isSamePlace = clientX === press.clientX && clientY === press.clientY;
      if (!last && isSamePlace) return;
      last = shape(from, pointIn(frame, [clientX, clientY]));
      onChange(last, false);
    };
    followPointer(frame, press.nativeEvent, move, () => {
      if (last) onChange(last, true);
      else added.current = null;
    });
  }
  const withBox = (index: number, box: Cam['box']) => cams.map((cam, at) => (at === index ? { ...cam, box } : cam));

  function pressCam(press: PointerEvent<HTMLElement>, index: number) {
    const cam = cams[index];
    if (press.button !== 0 || !cam) return;
    onActive(index);
    press.currentTarget.focus({ preventScroll: true });
    const corner = pressedHandle(press);
    drag(press, (from, to) => withBox(index, dragCrop(cam.box, corner, to[0] - from[0], to[1] - from[1], MIN_SIZE)));
  }

  function pressFrame(press: PointerEvent<HTMLElement>) {
    if (press.button !== 0) return;
    if (!isDrawing) return onPan ? onPan(press) : onActive(null);
    onDrawn();
    onActive(cams.length);
    added.current = cams.length;
    drag(press, (from, to) => [...cams, { box: drawnBox(from, to), kind: 'boxed' }]);
  }

  function pressKey(event: KeyboardEvent<HTMLElement>, index: number) {
    const cam = cams[index];
    const travel = arrowTravel(event, media);
    const isRemoval = shortcutFor(keymapNow(), keyOf(event.nativeEvent) ?? '') === 'delete';
    if (!cam || (!travel && !isRemoval)) return;
    event.preventDefault();
    event.stopPropagation();
    if (travel) onChange(withBox(index, dragCrop(cam.box, 'move', ...travel)), true);
    else remove(index);
  }

  function remove(index: number) {
    onActive(null);
    onRemove(index);
  }

  function use(cam: Cam) {
    added.current = cams.length;
    onActive(cams.length);
    onChange([...cams, { box: cam.box, kind: cam.kind }], true);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the cams on it take the keyboard
    <div
      ref={ref}
      className="sv-cam-frame"
      data-draws={isDrawing}
      data-pans={Boolean(onPan)}
      style={{ '--ratio': sourceAspect(media) } as CSSProperties}
      onPointerDown={pressFrame}
      onDoubleClick={props.onDoubleClick}
    >
      <VideoStill mediaId={media.id} time={time} sameFrame={0.5 / (media.fps ?? USUAL_FPS)} />
      {offeredCams(found, cams).map((cam, index) => (
        <button
          key={cam.box.join()}
          type="button"
          className="sv-found-cam"
          style={placeOf(cam)}
          title={t(facecamMessages.useCam)}
          aria-label={t(facecamMessages.useFoundCam, { count: index + 1 })}
          onPointerDown={(press) => press.stopPropagation()}
          onClick={() => use(cam)}
        />
      ))}
      {cams.map((cam, index) => (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset does not take the keyboard
        <div
          // biome-ignore lint/suspicious/noArrayIndexKey: a cam is its place in the block
          key={index}
          ref={(element) => takeKeyboard(element, index)}
          role="group"
          // biome-ignore lint/a11y/noNoninteractiveTabindex: arrows move it, and Delete removes it
          tabIndex={0}
          data-owns-arrows
          data-owns-delete
          className={index === active ? 'sv-picked-cam on' : 'sv-picked-cam'}
          style={placeOf(cam)}
          aria-label={t(facecamMessages.camNumber, { count: index + 1 })}
          title={t(facecamMessages.nudgeCam)}
          onPointerDown={(press) => pressCam(press, index)}
          onKeyDown={(event) => pressKey(event, index)}
        >
          <b aria-hidden="true">{index + 1}</b>
          {index === active && <BoxHandles names={CORNERS} />}
          {index === active && (
            <button
              type="button"
              aria-label={t(facecamMessages.removeCam, { count: index + 1 })}
              onPointerDown={(press) => press.stopPropagation()}
              onClick={() => remove(index)}
            >
              <Icon name="i-x" />
            </button>
          )}
        </div>
      ))}
    </div>
  );
}

const placeOf = ({ box: [left, top, right, bottom] }: Cam): CSSProperties => ({
  left: `${left * 100}%`,
  top: `${top * 100}%`,
  width: `${(right - left) * 100}%`,
  height: `${(bottom - top) * 100}%`,
});
