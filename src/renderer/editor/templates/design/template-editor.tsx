import './template-editor.css';
import { firstWithCams } from '../../../../shared/facecams/blocks.ts';
import { FACECAM_BAND, FACECAM_LAYOUTS, type FacecamBlock } from '../../../../shared/project/facecam.ts';
import { templateMessages } from '../../../../shared/templates/template-messages.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useEditorState, useProject } from '../../controller/editor-context.ts';
import { looksOf, type TemplateDesign } from '../../controller/templates/design.ts';
import { ChoiceRow } from '../../controls/choice-row.tsx';
import { SliderRow } from '../../controls/slider-row.tsx';
import { facecamMessages } from '../../facecams/facecam-messages.ts';
import { facecamLayoutMessages } from '../../words/facecam-layout-messages.ts';
import { TEMPLATE_NAME_MAX } from '../change-templates.ts';
import { templatePanelMessages } from '../template-panel-messages.ts';
import { BadgePicker } from './badge-picker.tsx';
import { LookFrame } from './look-frame.tsx';
import { lookPicture } from './look-picture.ts';
import { templateEditorMessages } from './template-editor-messages.ts';

/** What is special about designing a template; all else is done as on any clip. */
export function TemplateEditor() {
  const design = useEditorState((state) => state.design);
  return design && <Bar design={design} />;
}

function Bar({ design }: { design: TemplateDesign }) {
  const t = useT();
  const { describeTemplate, showLook, saveTemplate, cancelTemplate } = useEditor();
  const project = useProject();
  const { plain, cam } = looksOf(project, design);
  const look = (withCam: boolean, label: string) => (
    <button type="button" aria-pressed={withCam === design.withCam} onClick={() => showLook(withCam)}>
      <LookFrame {...lookPicture(withCam ? cam : plain, withCam)} />
      {label}
    </button>
  );
  return (
    <section className="sv-template-editor" aria-label={t(templateEditorMessages.templateEditor)}>
      <h4>{t(templateEditorMessages.templateEditor)}</h4>
      <div className="sv-template-name">
        <BadgePicker
          badge={design.badge}
          aspect={project.settings.aspect}
          onChange={(badge) => describeTemplate({ badge })}
        />
        <input
          className="sv-field"
          aria-label={t(templatePanelMessages.templateName)}
          placeholder={design.template?.name ?? t(templateMessages.newTemplate)}
          maxLength={TEMPLATE_NAME_MAX}
          spellCheck={false}
          value={design.name}
          onChange={({ target }) => describeTemplate({ name: target.value })}
        />
      </div>
      <fieldset className="sv-template-looks" aria-label={t(templateEditorMessages.templateLook)}>
        {look(false, t(templateEditorMessages.withoutFacecam))}
        {look(true, t(templateEditorMessages.withFacecam))}
      </fieldset>
      <CamControls isOn={design.withCam} block={firstWithCams(cam)} />
      <footer>
        <button type="button" className="btn sv-small" onClick={cancelTemplate}>
          {t(commonMessages.cancel)}
        </button>
        <button type="button" className="btn sv-small sv-main" onClick={saveTemplate}>
          {t(templateEditorMessages.saveTemplate)}
        </button>
      </footer>
    </section>
  );
}

interface CamControlsProps {
  /** The look with a facecam is on show; else they only tell what it is like. */
  isOn: boolean;
  block: FacecamBlock | undefined;
}

function CamControls({ isOn, block }: CamControlsProps) {
  const t = useT();
  const { shapeCams } = useEditor();
  const band = Math.round(block?.band ?? FACECAM_BAND.default);
  return (
    <fieldset className="sv-template-cams" disabled={!isOn || !block}>
      <ChoiceRow
        name={t(facecamMessages.facecamLayout)}
        options={FACECAM_LAYOUTS.map((value) => ({ value, label: t(facecamLayoutMessages[value]) }))}
        value={block?.layout ?? ''}
        onChange={(layout) => layout && shapeCams({ layout }, true)}
      />
      <fieldset disabled={block?.layout === 'free'}>
        <SliderRow
          label={t(facecamMessages.camHeight)}
          min={FACECAM_BAND.least}
          max={FACECAM_BAND.most}
          value={band}
          shown={`${band}%`}
          onChange={(value, final) => shapeCams({ band: value }, final)}
        />
      </fieldset>
    </fieldset>
  );
}
