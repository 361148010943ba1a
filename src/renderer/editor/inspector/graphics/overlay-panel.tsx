/*
 * Shows the controls of one picture or video layer: place, size, opacity, crop, volume and timing.
 * Edits leave as patches through the editor's onOverlay, while the crop has a callback of its own.
 * Size is the exception on the way there: its patch first passes through resized, which may add
 * the other side. Home supplies the usual place and size.
 */
import { isVideoLayer, type Overlay } from '../../../../shared/project/overlay.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { controlsOf } from '../../controls/controls-of.tsx';
import { Fields, PanelSection } from '../../controls/panel-section.tsx';
import { PercentRow } from '../../controls/slider-row.tsx';
import { TimingSection } from '../../controls/timing-section.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { CropSection } from '../clip/crop-section.tsx';
import type { Inspected } from '../inspected.ts';
import { graphicPanelMessages } from './graphic-panel-messages.ts';
import { PlaceControls } from './place-controls.tsx';

type Size = Pick<Overlay, 'w' | 'h'>;

/** With its sides linked, the other one keeps the proportions. */
function resized({ w, h }: Size, patch: Partial<Size>, areLinked: boolean): Partial<Size> {
  if (!areLinked) return patch;
  // Expects one side in the patch; if both came, the width would decide. At 40 by 20, a new width
  // of 60 gives 1.5 and so 60 by 30, and a new height of 30 gives the same.
  const times = patch.w === undefined ? (patch.h ?? h) / h : patch.w / w;
  return { w: w * times, h: h * times };
}

/** A picture or a video over the main one. */
export function OverlayPanel({ overlay, media, home }: Extract<Inspected, { kind: 'overlay' }>) {
  const t = useT();
  const { onOverlay, onOverlayCrop, set } = useEditor();
  // The link belongs to the editor's state and not to the overlay, so it stays as set when another
  // overlay is inspected.
  const areLinked = useEditorState(({ linked }) => linked);
  const size = controlsOf<Size>(overlay, home, (patch, final) => onOverlay(resized(overlay, patch, areLinked), final));
  // The usual opacity is a share, with 1 as full, while the limits given to its row further down
  // are in percent.
  const control = controlsOf<Overlay>(overlay, { opacity: 1 }, onOverlay);
  // Picks the title of the section with the file's name, and together with hasAudio decides
  // whether there is a volume. A layer with no volume set shows 0.
  const isVideo = isVideoLayer(overlay);
  // The minimum keeps a typed side from becoming 0, by which a later linked change would divide.
  const rules = { step: 0.25, min: 1 };
  return (
    <>
      <PanelSection title={t(editorMessages.transform)}>
        <PlaceControls place={overlay} usual={{ ...home, rotation: 0 }} onChange={onOverlay} />
      </PanelSection>

      <PanelSection
        title={t(editorMessages.size)}
        actions={
          <button
            type="button"
            className={areLinked ? 'sv-chip on' : 'sv-chip'}
            aria-label={t(graphicPanelMessages.linkSize)}
            aria-pressed={areLinked}
            title={t(areLinked ? graphicPanelMessages.sizeLinked : graphicPanelMessages.sizeUnlinked)}
            onClick={() => set({ linked: !areLinked })}
          >
            <Icon name={areLinked ? 'i-wh-link' : 'i-wh-unlink'} />
          </button>
        }
      >
        <Fields>
          {size.number('w', 'W', '%', rules)}
          {size.number('h', 'H', '%', rules)}
        </Fields>
      </PanelSection>

      <PanelSection
        title={t(isVideo ? graphicPanelMessages.videoName : graphicPanelMessages.imageName, { name: media.name })}
        tip={media.path}
      >
        {control.percent('opacity', t(editorMessages.opacity), { min: 10, step: 5 })}
      </PanelSection>

      <CropSection media={media} crop={overlay.crop} time={overlay.in ?? null} onChange={onOverlayCrop} />

      {isVideo && media.hasAudio && (
        <PanelSection title={t(editorMessages.audio)}>
          <PercentRow
            label={t(editorMessages.volume)}
            name={t(graphicPanelMessages.layerVolume)}
            share={overlay.volume ?? 0}
            max={200}
            wheel={5}
            reset={0}
            onChange={(volume, final) => onOverlay({ volume }, final)}
          />
        </PanelSection>
      )}

      <TimingSection item={overlay} decimals={1} />
    </>
  );
}
