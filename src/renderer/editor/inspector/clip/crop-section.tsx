/*
 * Lets the crop of a picture be set in two ways that share one value: by dragging in CropPicker,
 * or by typing how much is cut from each side. Both report through the same onChange with a final
 * flag, and both are drawn from the crop prop, so a change in one shows in the other once the new
 * crop comes back.
 */
import { type CropBox, clampCrop, FULL_CROP, isCropped, MIN_CROP } from '../../../../shared/project/crop.ts';
import type { Media } from '../../../../shared/project/media.ts';
import { useT } from '../../../words/use-t.ts';
import { NumberField } from '../../controls/number-field.tsx';
import { PanelSection } from '../../controls/panel-section.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { clipPanelMessages } from './clip-panel-messages.ts';
import { CropPicker } from './crop-picker.tsx';

interface CropSectionProps {
  media: Media;
  /**
   * Undefined stands for an uncropped picture and is read as FULL_CROP.
   */
  crop: CropBox | undefined;
  /** The second of the file to show; null while it plays. */
  time: number | null;
  onChange: (crop: CropBox, final: boolean) => void;
}

/**
 * Percent with two decimals: a third gives 33.33.
 */
const inPercent = (share: number) => Math.round(share * 10_000) / 100;

/** Which part of a picture shows: drawn on it, or as how much is cut from each side. */
export function CropSection({ media, crop = FULL_CROP, time, onChange }: CropSectionProps) {
  const t = useT();
  const [left, top, right, bottom] = crop;

  // cut is measured from the side itself, while right and bottom are stored from the left and top,
  // hence 1 - right. For [0.1, 0, 0.8, 1] the fields read 10, 20, 0 and 0. most keeps MIN_CROP
  // between a side and the one opposite, and cropTo puts the new cut among the three edges that
  // stay.
  const side = (label: string, cut: number, most: number, cropTo: (share: number) => CropBox) => (
    <NumberField
      label={label}
      unit="%"
      value={inPercent(cut)}
      step={0.25}
      min={0}
      max={inPercent(Math.min(1 - MIN_CROP, most))}
      decimals={1}
      onChange={(percent, final) => onChange(clampCrop(cropTo(percent / 100)), final)}
    />
  );
  return (
    <PanelSection
      title={t(clipPanelMessages.crop)}
      actions={
        isCropped(crop) && (
          <button type="button" className="sv-chip" onClick={() => onChange(FULL_CROP, true)}>
            {t(editorMessages.reset)}
          </button>
        )
      }
    >
      <CropPicker media={media} crop={crop} time={time} onChange={onChange} />
      <div className="sv-control sv-sides">
        {side(t(editorMessages.left), left, right - MIN_CROP, (cut) => [cut, top, right, bottom])}
        {side(t(editorMessages.right), 1 - right, 1 - left - MIN_CROP, (cut) => [left, top, 1 - cut, bottom])}
        {side(t(clipPanelMessages.cropTop), top, bottom - MIN_CROP, (cut) => [left, cut, right, bottom])}
        {side(t(clipPanelMessages.cropBottom), 1 - bottom, 1 - top - MIN_CROP, (cut) => [left, top, right, 1 - cut])}
      </div>
    </PanelSection>
  );
}
