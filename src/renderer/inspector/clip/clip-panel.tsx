/*
 * Shows the selected clip's times, framing, crop, speed and volume, and sends changes to the
 * editor through onClip. Like the audio panel it holds no state: each control reads the clip and
 * returns the one property it changes, with a flag for whether the change is final. What the media
 * is decides which sections appear: speed needs a video, volume needs sound.
 */
import { type Clip, ZOOM_MAX, ZOOM_MIN } from '../../../shared/project/clip.ts';
import { sourceEnd } from '../../../shared/project/time.ts';
import { formatTime } from '../../frame/display-formats.ts';
import { useT } from '../../words/use-t.ts';
import { useEditor } from '../../workspace/controller/editor-context.ts';
import type { Inspected } from '../../workspace/controller/inspected.ts';
import { editorMessages } from '../../workspace/editor-messages.ts';
import { AlignButtons } from '../controls/align-buttons.tsx';
import { NumberField } from '../controls/number-field.tsx';
import { Fields, PanelSection } from '../controls/panel-section.tsx';
import { PercentRow } from '../controls/slider-row.tsx';
import { CropSection } from './crop-section.tsx';
import { SpeedSection } from './speed-section.tsx';

/**
 * Narrowed to the clip kind, so the media, source time and framing are there without further
 * checks.
 */
type ClipPanelProps = Extract<Inspected, { kind: 'clip' }>;

/**
 * Tells whether a framing button is lit. Values are compared as whole percentages, because a
 * computed zoom seldom matches exactly: 1.777 and 1.7778 both become 178. The position must round
 * to the centre, so x = 50.25 still counts, while 50.5 becomes 51 and doesn't.
 */
const isFramed = ({ zoom, x, y }: Clip, wanted: number) =>
  Math.round(zoom * 100) === Math.round(wanted * 100) && Math.round(x) === 50 && Math.round(y) === 50;

export function ClipPanel({ clip, media, sourceTime, framing }: ClipPanelProps) {
  const t = useT();
  const { onClip } = useEditor();
  // The label also serves as the React key, so the four must differ from each other in every
  // language. The last time is derived by sourceEnd, the others are read from the clip.
  const times = [
    [t(editorMessages.start), clip.start],
    [t(editorMessages.length), clip.duration],
    [t(editorMessages.from), clip.in],
    [t(editorMessages.to), sourceEnd(clip)],
  ] as const;
  // Each entry is a label, a tooltip and the zoom to set. Pressing a button also centres the clip,
  // since isFramed asks for both.
  const framings = [
    [t(editorMessages.fit), t(editorMessages.videoScaleFit), framing.fit],
    [t(editorMessages.fill), t(editorMessages.videoScaleFill), framing.fill],
  ] as const;
  // The scale slider's upper end grows with the clip: a framing button sets its zoom without
  // limiting it to ZOOM_MAX, and a larger value must still fit on the slider. A zoom 0.5 above
  // ZOOM_MAX moves the end up by 50 percent points. Zoom and volume are shares where 1 means 100
  // percent, while the sliders' bounds are given in percent.
  return (
    <>
      <PanelSection title={t(editorMessages.clip)} note={media.name} tip={media.path}>
        <dl className="sv-control sv-times">
          {times.map(([name, time]) => (
            <div key={name}>
              <dt>{name}</dt>
              <dd>{formatTime(time)}</dd>
            </div>
          ))}
        </dl>
      </PanelSection>

      <PanelSection
        title={t(editorMessages.framing)}
        actions={framings.map(([name, tip, zoom]) => (
          <button
            key={name}
            type="button"
            className={isFramed(clip, zoom) ? 'sv-chip on' : 'sv-chip'}
            aria-pressed={isFramed(clip, zoom)}
            title={tip}
            onClick={() => onClip({ zoom, x: 50, y: 50 }, true)}
          >
            {name}
          </button>
        ))}
      >
        <PercentRow
          label={t(editorMessages.scale)}
          name={t(editorMessages.clipScale)}
          isLive
          share={clip.zoom}
          min={ZOOM_MIN * 100}
          max={Math.max(ZOOM_MAX, clip.zoom) * 100}
          reset={1}
          onChange={(zoom, final) => onClip({ zoom }, final)}
        />
        <Fields>
          <NumberField
            label="X"
            unit="%"
            value={clip.x}
            reset={50}
            step={0.25}
            min={0}
            max={100}
            onChange={(x, final) => onClip({ x }, final)}
          />
          <NumberField
            label="Y"
            unit="%"
            value={clip.y}
            reset={50}
            step={0.25}
            min={0}
            max={100}
            onChange={(y, final) => onClip({ y }, final)}
          />
        </Fields>
        <AlignButtons />
      </PanelSection>

      <CropSection
        media={media}
        crop={clip.crop}
        time={sourceTime}
        onChange={(crop, final) => onClip({ crop }, final)}
      />
      {media.kind === 'video' && <SpeedSection clip={clip} hasAudio={media.hasAudio} />}

      {media.hasAudio && (
        <PanelSection title={t(editorMessages.audio)}>
          <PercentRow
            label={t(editorMessages.volume)}
            name={t(editorMessages.clipVolume)}
            share={clip.volume}
            max={200}
            wheel={5}
            reset={1}
            onChange={(volume, final) => onClip({ volume }, final)}
          />
        </PanelSection>
      )}
    </>
  );
}
