/*
 * Offers number fields for a graphic's position and rotation, with the align buttons below; it
 * holds no state and hands each edit to its caller as a patch.
 */
import { useT } from '../../../words/use-t.ts';
import { AlignButtons } from '../../controls/align-buttons.tsx';
import { controlsOf } from '../../controls/controls-of.tsx';
import { Fields } from '../../controls/panel-section.tsx';
import { graphicPanelMessages } from './graphic-panel-messages.ts';

interface Place {
  /**
   * In percent, as is y; neither field sets a limit, unlike the rotation.
   */
  x: number;
  y: number;
  /**
   * In degrees, from -180 to 180.
   */
  rotation: number;
}

interface PlaceControlsProps {
  place: Place;
  usual: Place;
  onChange: (patch: Partial<Place>, final: boolean) => void;
}

/** Where a graphic's centre stands on the frame, and how it is turned. */
export function PlaceControls({ place, usual, onChange }: PlaceControlsProps) {
  const t = useT();
  const control = controlsOf(place, usual, onChange);
  return (
    <>
      <Fields>
        {control.number('x', 'X', '%', { step: 0.25 })}
        {control.number('y', 'Y', '%', { step: 0.25 })}
        {control.number('rotation', t(graphicPanelMessages.rotate), '°', { min: -180, max: 180 })}
      </Fields>
      <AlignButtons />
    </>
  );
}
