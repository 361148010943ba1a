import { useT } from '../../../words/use-t.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { showProjectTab } from '../../controller/panel-wishes.ts';
import { TemplateEditor } from '../../templates/design/template-editor.tsx';
import { templatePanelMessages } from '../../templates/template-panel-messages.ts';
import { TemplatesPanel } from '../../templates/templates-panel.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { inspectorMessages } from '../inspector-messages.ts';
import { PanelTabs } from '../panel-tabs.tsx';
import { ProjectSettings } from './project-settings.tsx';
import { TransitionLooks } from './transition-looks.tsx';

/** The settings of the whole project, and what can be put on it. */
export function ProjectPanel() {
  const t = useT();
  const editor = useEditor();
  const tab = useEditorState(({ design, designTab, projectTab }) => (design ? designTab : projectTab));
  return (
    <PanelTabs
      name={t(inspectorMessages.projectSettings)}
      tabs={[
        { id: 'project', icon: 'i-tab-project', label: t(editorMessages.project) },
        { id: 'templates', icon: 'i-tab-templates', label: t(templatePanelMessages.templates) },
        { id: 'transitions', icon: 'ph-intersect', label: t(inspectorMessages.transitions) },
      ]}
      shown={tab}
      onShow={(shown) => showProjectTab(editor, shown)}
      foot={<TemplateEditor />}
    >
      {tab === 'project' && <ProjectSettings />}
      {tab === 'templates' && <TemplatesPanel />}
      {tab === 'transitions' && <TransitionLooks />}
    </PanelTabs>
  );
}
