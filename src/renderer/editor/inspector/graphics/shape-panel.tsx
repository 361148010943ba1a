import { SHAPE_DEFAULTS, shapeSize } from '../../../../shared/project/item-defaults.ts';
import { SHAPE_FADES, type Shape } from '../../../../shared/project/shape.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useProject } from '../../controller/editor-context.ts';
import { ARROWS } from '../../controls/arrows.ts';
import { ChoiceRow } from '../../controls/choice-row.tsx';
import { controlsOf } from '../../controls/controls-of.tsx';
import { Fields, PanelSection } from '../../controls/panel-section.tsx';
import { SliderRow } from '../../controls/slider-row.tsx';
import { TimingSection } from '../../controls/timing-section.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { graphicPanelMessages } from './graphic-panel-messages.ts';
import { PlaceControls } from './place-controls.tsx';

export function ShapePanel({ shape }: { shape: Shape }) {
  const t = useT();
  const { onShape } = useEditor();
  const { settings } = useProject();
  const usual = { ...SHAPE_DEFAULTS, ...shapeSize(settings.aspect) };
  const control = controlsOf<Shape>(shape, usual, onShape);
  const radius = Math.round(shape.radius);
  const rules = { step: 0.25, min: 1 };
  return (
    <>
      <PanelSection title={t(editorMessages.shape)}>
        {control.colour('color', t(graphicPanelMessages.shapeColor))}
        {control.percent('opacity', t(editorMessages.opacity), { min: 5 })}
        <SliderRow
          label={t(editorMessages.corners)}
          min={0}
          max={100}
          value={radius}
          shown={`${radius}%`}
          onReset={radius === usual.radius ? undefined : () => onShape({ radius: usual.radius }, true)}
          onChange={(value, final) => onShape({ radius: value }, final)}
        />
      </PanelSection>

      <PanelSection title={t(graphicPanelMessages.fade)}>
        <ChoiceRow
          name={t(graphicPanelMessages.fade)}
          options={SHAPE_FADES.map((fade) => ({ value: fade, label: t(editorMessages[fade]), sign: ARROWS[fade] }))}
          value={shape.fade}
          onChange={(fade) => onShape({ fade }, true)}
        />
      </PanelSection>

      <PanelSection title={t(editorMessages.transform)}>
        <PlaceControls place={shape} usual={usual} onChange={onShape} />
      </PanelSection>

      <PanelSection title={t(editorMessages.size)}>
        <Fields>
          {control.number('w', 'W', '%', rules)}
          {control.number('h', 'H', '%', rules)}
        </Fields>
      </PanelSection>

      <TimingSection item={shape} decimals={1} />
    </>
  );
}
