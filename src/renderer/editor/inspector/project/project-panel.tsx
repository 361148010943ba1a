import { useState } from 'react';
import { useT } from '../../../words/use-t.ts';
import { useEditorState } from '../../controller/editor-context.ts';
import { TemplateEditor } from '../../templates/design/template-editor.tsx';
import { templatePanelMessages } from '../../templates/template-panel-messages.ts';
import { TemplatesPanel } from '../../templates/templates-panel.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { inspectorMessages } from '../inspector-messages.ts';
import { PanelTabs } from '../panel-tabs.tsx';
import { ProjectSettings } from './project-settings.tsx';
import { TransitionLooks } from './transition-looks.tsx';

type Tab = 'project' | 'templates' | 'transitions';

/** The settings of the whole project, and what can be put on it. */
export function ProjectPanel() {
  const t = useT();
  const [tab, setTab] = useState<Tab>('project');
  const request = useEditorState(({ transitionsRequest }) => transitionsRequest);
  const [answered, setAnswered] = useState(request);
  const isDesigning = useEditorState(({ design }) => design !== null);
  /** While a template is designed: the tab to go back to. */
  const [left, setLeft] = useState<Tab | null>(null);
  if (isDesigning !== (left !== null)) {
    setLeft(isDesigning ? tab : null);
    setTab(left ?? 'project');
  }
  if (answered !== request) {
    setAnswered(request);
    setTab('transitions');
  }
  return (
    <PanelTabs
      name={t(inspectorMessages.projectSettings)}
      tabs={[
        { id: 'project', icon: 'i-tab-project', label: t(editorMessages.project) },
        { id: 'templates', icon: 'i-tab-templates', label: t(templatePanelMessages.templates) },
        { id: 'transitions', icon: 'ph-intersect', label: t(inspectorMessages.transitions) },
      ]}
      shown={tab}
      onShow={setTab}
      foot={<TemplateEditor />}
    >
      {tab === 'project' && <ProjectSettings />}
      {tab === 'templates' && <TemplatesPanel />}
      {tab === 'transitions' && <TransitionLooks />}
    </PanelTabs>
  );
}
