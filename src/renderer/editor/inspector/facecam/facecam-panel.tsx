/*
 * Edits one facecam block: its cams on a still of the video, the layout, and in the free layout
 * the place of a single cam. It keeps no copy of the block. Edits go to changeFacecam as a patch
 * under the block's id, with final false while a gesture still runs. Only the picked cam and
 * whether the large dialog is open are state of the panel. A suggested block also gets buttons to
 * take it up or ignore it, and removing the last cam ignores the block too.
 */
import { useState } from 'react';
import { isOffered } from '../../../../shared/facecams/blocks.ts';
import { camPlace, clampPlace, FREE_CAM_WIDTH, freeLayout } from '../../../../shared/facecams/geometry.ts';
import { layOutBlock } from '../../../../shared/facecams/lay-out-block.ts';
import {
  type Cam,
  type CamPlace,
  FACECAM_BAND,
  FACECAM_LAYOUTS,
  type FacecamBlock,
  type FacecamLayout,
} from '../../../../shared/project/facecam.ts';
import { sourceAspect } from '../../../../shared/project/media.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useProject } from '../../controller/editor-context.ts';
import { ChoiceRow } from '../../controls/choice-row.tsx';
import { NumberField } from '../../controls/number-field.tsx';
import { Fields, PanelSection } from '../../controls/panel-section.tsx';
import { SliderRow } from '../../controls/slider-row.tsx';
import { changeFacecam, ignoreFacecam, takeUpFacecam } from '../../facecams/choose-facecam.ts';
import { facecamMessages } from '../../facecams/facecam-messages.ts';
import { editorMessages } from '../../words/editor-messages.ts';
import { facecamLayoutMessages } from '../../words/facecam-layout-messages.ts';
import type { Inspected } from '../inspected.ts';
import { withoutCam } from './cam-boxes.ts';
import { CamDialog } from './cam-dialog.tsx';
import { CamPicker } from './cam-picker.tsx';

type FacecamPanelProps = Extract<Inspected, { kind: 'facecam' }>;

/** What the streamer's cams are in one stretch of the video, and how they are laid out. */
export function FacecamPanel({ facecam, media, sourceTime, sourceRange }: FacecamPanelProps) {
  const t = useT();
  const editor = useEditor();
  const project = useProject();
  const { id, cams, found, layout, suggested } = facecam;
  const [isExpanded, setExpanded] = useState(false);
  // This counts for the first render only; when cams come or go later, the index stays as it was.
  const [active, setActive] = useState(cams.length > 0 ? 0 : null);
  // The active index can be null, or point past the end: the frame sets it to cams.length before a
  // drawn cam exists. The first cam stands in then, so with two cams an active index of 2 shows
  // cam 0.
  const shown = cams[active ?? 0] ? (active ?? 0) : 0;
  const shape = sourceAspect(media ?? undefined);

  const change = (patch: Partial<FacecamBlock>, final: boolean) => changeFacecam(editor, id, patch, final);
  const ignore = () => ignoreFacecam(editor, id, 'properties');
  /** In the free layout every cam has a place of its own. */
  const placed = (next: Cam[]) =>
    layout === 'free' ? freeLayout(project.settings.aspect, { ...facecam, cams: next }, shape).cams : next;

  function remove(index: number) {
    // An index without a cam must end here, or with a single cam left it would ignore the whole
    // block.
    if (!cams[index]) return;
    if (cams.length > 1) {
      // Besides the cam, this drops the found ones that match it, so that it is not offered again
      // at once. The cams that stay are placed anew in the free layout.
      const rest = withoutCam(facecam, index);
      return change({ ...rest, cams: placed(rest.cams) }, true);
    }
    // A block is not left without cams by a removal: when the last one goes, the dialog closes and
    // the block is ignored.
    setExpanded(false);
    ignore();
  }

  // Without media this is falsy, which puts a note in place of the picker and keeps the dialog
  // shut. Found cams are passed on only for a suggestion or a block with no cams; otherwise the
  // frame has none to offer.
  const picking = media && {
    media,
    cams,
    found: suggested || cams.length === 0 ? found : [],
    // A drawn or found cam arrives with only a box and a kind, so the list goes through the free
    // layout before it is stored.
    onChange: (next: Cam[], final: boolean) => change({ cams: placed(next) }, final),
    onRemove: remove,
  };
  // Layout and cams go in one final patch, so the block does not hold the new layout with cams
  // laid out for the old one.
  const lay = (next: FacecamLayout) => change({ layout: next, cams: layOutBlock(project, facecam, next).cams }, true);
  // This return has to stay below the hooks, which must run in the same order on each render.
  if (suggested && !isOffered(project, facecam)) {
    return (
      <PanelSection title={t(editorMessages.facecam)}>
        <p className="sv-note">{t(facecamMessages.notInThisFile)}</p>
      </PanelSection>
    );
  }
  return (
    <>
      <PanelSection
        title={t(editorMessages.facecam)}
        actions={
          suggested && (
            <div className="sv-suggestion-actions">
              <button type="button" className="sv-chip on" onClick={() => takeUpFacecam(editor, id, 'properties')}>
                {t(facecamMessages.use)}
              </button>
              <button type="button" className="sv-chip" onClick={ignore}>
                {t(facecamMessages.ignore)}
              </button>
            </div>
          )
        }
      >
        {picking ? (
          <CamPicker
            {...picking}
            time={sourceTime}
            active={active}
            onActive={setActive}
            onExpand={() => setExpanded(true)}
          />
        ) : (
          <p className="sv-note">{t(facecamMessages.noVideoStretch)}</p>
        )}
      </PanelSection>

      <PanelSection title={t(facecamMessages.layout)}>
        <ChoiceRow
          name={t(facecamMessages.facecamLayout)}
          options={FACECAM_LAYOUTS.map((value) => ({ value, label: t(facecamLayoutMessages[value]) }))}
          value={layout}
          onChange={lay}
        />
        {layout !== 'free' && (
          <SliderRow
            label={t(facecamMessages.camHeight)}
            min={FACECAM_BAND.least}
            max={FACECAM_BAND.most}
            value={Math.round(facecam.band)}
            shown={`${Math.round(facecam.band)}%`}
            onChange={(band, final) => change({ band }, final)}
          />
        )}
      </PanelSection>

      {layout === 'free' && cams.length > 0 && (
        <CamPlacing
          number={cams.length > 1 ? shown + 1 : undefined}
          place={camPlace(project.settings.aspect, facecam, shown, shape)}
          onChange={(place, final) =>
            change({ cams: cams.map((cam, index) => (index === shown ? { ...cam, place } : cam)) }, final)
          }
        />
      )}
      {picking && isExpanded && (
        <CamDialog {...picking} time={sourceTime} range={sourceRange} onClose={() => setExpanded(false)} />
      )}
    </>
  );
}

interface CamPlacingProps {
  /** Tells one of several cams from the others. */
  number: number | undefined;
  /**
   * In percent, not in shares from 0 to 1 like the box of a cam.
   */
  place: CamPlace;
  /**
   * Takes the whole place, already clamped, not just the part that changed.
   */
  onChange: (place: CamPlace, final: boolean) => void;
}

/** Where a cam floats in the free layout. */
function CamPlacing({ number, place, onChange }: CamPlacingProps) {
  const t = useT();
  // The patch is merged before clamping, so a new width is checked together with the x and y it
  // has to go with.
  const set = (patch: Partial<CamPlace>, final: boolean) => onChange(clampPlace({ ...place, ...patch }), final);
  const framing = t(editorMessages.framing);
  const field = (axis: 'x' | 'y') => (
    <NumberField
      label={axis.toUpperCase()}
      unit="%"
      step={0.25}
      min={0}
      max={100}
      value={place[axis]}
      onChange={(value, final) => set({ [axis]: value }, final)}
    />
  );
  // Numbers count from 1, so only undefined, meaning a single cam, leaves the title without one.
  return (
    <PanelSection title={number ? `${framing} · ${t(facecamMessages.camNumber, { count: number })}` : framing}>
      <SliderRow
        label={t(editorMessages.size)}
        name={t(facecamMessages.camSize)}
        min={FREE_CAM_WIDTH.least}
        max={FREE_CAM_WIDTH.most}
        value={Math.round(place.w)}
        shown={`${Math.round(place.w)}%`}
        onChange={(w, final) => set({ w }, final)}
      />
      <Fields>
        {field('x')}
        {field('y')}
      </Fields>
    </PanelSection>
  );
}
