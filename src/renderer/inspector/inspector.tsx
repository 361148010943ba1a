/*
 * Shows the panel for the item that was selected last, or a hint when there is nothing to inspect.
 * The last id of the selection goes with the project and a playhead time into `inspected`, and the
 * `kind` of the result picks the panel. The time is passed on only while playback is paused and
 * the id belongs to an entry of `project.video`; otherwise it is null.
 */
import type { ReactNode } from 'react';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { useEditor, useEditorState, useProject } from '../workspace/controller/editor-context.ts';
import { type Inspected, inspected } from '../workspace/controller/inspected.ts';
import { editorMessages } from '../workspace/editor-messages.ts';
import { AudioPanel } from './audio/audio-panel.tsx';
import { ClipPanel } from './clip/clip-panel.tsx';
import { PanelSection } from './controls/panel-section.tsx';
import { PanelTabs } from './panel-tabs.tsx';

/** The properties of what is selected. */
export function Inspector() {
  const t = useT();
  const { set } = useEditor();
  const tab = useEditorState(({ inspectorTab }) => inspectorTab);
  return (
    <PanelTabs
      name={t(editorMessages.properties)}
      tabsName={t(editorMessages.inspectorPanels)}
      tabs={[{ id: 'properties', icon: 'i-properties-empty', label: t(editorMessages.properties) }]}
      shown={tab}
      onShow={(inspectorTab) => set({ inspectorTab })}
    >
      <Properties />
    </PanelTabs>
  );
}

/** Only a clip's panel looks at the playhead. */
const usePlayhead = () =>
  useEditorState(({ project, selection, playing, time }) =>
    !playing && project?.video.some(({ id }) => id === selection.at(-1)) ? time : null,
  );

/**
 * The playhead hook runs while the arguments are put together, ahead of the early return, so each
 * render calls the same hooks in the same order.
 */
function Properties() {
  const t = useT();
  const project = useProject();
  const id = useEditorState(({ selection }) => selection.at(-1));
  const item = inspected(project, id, usePlayhead());
  if (item) return panelOf(item, t);
  return (
    <div className="sv-nothing">
      <Icon name="i-properties-empty" />
      <p>{t(editorMessages.selectProperties)}</p>
    </div>
  );
}

function panelOf(item: Inspected, t: ReturnType<typeof useT>): ReactNode {
  switch (item.kind) {
    case 'clip':
      return <ClipPanel {...item} />;
    case 'audio':
      return <AudioPanel {...item} />;
    default:
      // Other kinds get a bare titled section. The kind is itself the key of the message, except
      // that 'overlay' takes the `image` one.
      return <PanelSection title={t(editorMessages[item.kind === 'overlay' ? 'image' : item.kind])} />;
  }
}
