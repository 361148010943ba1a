/*
 * Draws the inspector's panel for one clip: its times, framing, crop, speed and volume. Each
 * control shows a value from the clip and sends a change of just that part through onClip, with a
 * flag telling whether the change is final. What the media is decides which sections appear: speed
 * needs a video, volume needs sound.
 */
import { type Clip, ZOOM_MAX, ZOOM_MIN } from '../../../../shared/project/clip.ts';
import { CLIP_DEFAULTS } from '../../../../shared/project/item-defaults.ts';
import { sourceEnd } from '../../../../shared/project/time.ts';
import { formatTime } from '../../../frame/display-formats.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { AlignButtons } from '../../controls/align-buttons.tsx';
import { controlsOf } from '../../controls/controls-of.tsx';
import { Fields, PanelSection } from '../../controls/panel-section.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { AddFacecamButton } from '../facecam/add-facecam-button.tsx';
import type { Inspected } from '../inspected.ts';
import { clipPanelMessages } from './clip-panel-messages.ts';
import { CropSection } from './crop-section.tsx';
import { SpeedSection } from './speed-section.tsx';

/**
 * Taken out of the Inspected union by its kind, so the panel's props change along with that
 * member.
 */
type ClipPanelProps = Extract<Inspected, { kind: 'clip' }>;

/**
 * Compares in whole percents, so small differences do not unlight a chip: zooms of 0.5625 and
 * 0.5628 both round to 56, and an x of 49.6 counts as the middle, 50.
 */
const isFramed = ({ zoom, x, y }: Clip, wanted: number) =>
  Math.round(zoom * 100) === Math.round(wanted * 100) && Math.round(x) === 50 && Math.round(y) === 50;

export function ClipPanel({ clip, media, sourceTime, framing, reach }: ClipPanelProps) {
  const t = useT();
  const { onClip } = useEditor();
  const control = controlsOf<Clip>(clip, CLIP_DEFAULTS, onClip);
  // Pairs of a name and seconds. The name is also the React key, so the four have to differ in
  // every language.
  const times = [
    [t(editorMessages.start), clip.start],
    [t(clipPanelMessages.length), clip.duration],
    [t(clipPanelMessages.from), clip.in],
    [t(clipPanelMessages.to), sourceEnd(clip)],
  ] as const;
  // For each chip its label, its tip and the zoom it sets.
  const framings = [
    [t(editorMessages.fit), t(clipPanelMessages.videoScaleFit), framing.fit],
    [t(clipPanelMessages.fill), t(clipPanelMessages.videoScaleFill), framing.fill],
  ] as const;
  // A framing chip sets the zoom and centres the clip in one final change, after which isFramed()
  // holds for it. Zoom is stored as a factor but its limits are given in percent, hence the 100.
  // The upper limit grows to the clip's own zoom where that lies beyond ZOOM_MAX, so the present
  // value is still within the range. X and Y are bounded by reach, which is handed in with the
  // clip.
  return (
    <>
      <PanelSection
        title={t(clipPanelMessages.clip)}
        note={media.name}
        tip={media.path}
        actions={<AddFacecamButton clip={clip} />}
      >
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
        {control.percent('zoom', t(clipPanelMessages.scale), {
          name: t(clipPanelMessages.clipScale),
          min: ZOOM_MIN * 100,
          max: Math.max(ZOOM_MAX, clip.zoom) * 100,
        })}
        <Fields>
          {control.number('x', 'X', '%', { step: 0.25, min: reach.x[0], max: reach.x[1] })}
          {control.number('y', 'Y', '%', { step: 0.25, min: reach.y[0], max: reach.y[1] })}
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
          {control.percent('volume', t(editorMessages.volume), {
            name: t(clipPanelMessages.clipVolume),
            max: 200,
            wheel: 5,
          })}
        </PanelSection>
      )}
    </>
  );
}
