import type { ReactNode } from 'react';
import { laneOf } from '../../../shared/project/queries.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { useEditor, useEditorState, useProject } from '../controller/editor-context.ts';
import { editorMessages } from '../words/editor-messages.ts';
import { AudioPanel } from './audio/audio-panel.tsx';
import { CaptionsTab } from './captions/captions-tab.tsx';
import { ClipPanel } from './clip/clip-panel.tsx';
import { FacecamPanel } from './facecam/facecam-panel.tsx';
import { OverlayPanel } from './graphics/overlay-panel.tsx';
import { ShapePanel } from './graphics/shape-panel.tsx';
import { type Inspected, inspected } from './inspected.ts';
import { inspectorMessages } from './inspector-messages.ts';
import { CaptionPanel } from './lettering/caption-panel.tsx';
import { TextPanel } from './lettering/text-panel.tsx';
import { PanelTabs } from './panel-tabs.tsx';
import { TransitionPanel } from './transition/transition-panel.tsx';

/** The properties of what is selected. */
export function Inspector() {
  const t = useT();
  const { set } = useEditor();
  const tab = useEditorState(({ inspectorTab }) => inspectorTab);
  const lane = useEditorState(({ project, selection }) =>
    project ? laneOf(project, selection.at(-1) ?? '') : undefined,
  );
  const count = useEditorState(({ project }) => project?.captions.length ?? 0);
  return (
    <PanelTabs
      name={t(inspectorMessages.properties)}
      tabsName={t(inspectorMessages.inspectorPanels)}
      tabs={[
        { id: 'properties', icon: 'i-properties-empty', label: t(inspectorMessages.properties) },
        { id: 'captions', icon: 'i-track-captions', label: t(editorMessages.captions), count },
      ]}
      shown={tab}
      onShow={(inspectorTab) => set({ inspectorTab })}
      about={tab === 'properties' ? lane : undefined}
    >
      {tab === 'captions' ? <CaptionsTab /> : <Properties />}
    </PanelTabs>
  );
}

/** Only a clip's panel looks at the playhead. */
const usePlayhead = () =>
  useEditorState(({ project, selection, playing, time }) =>
    !playing && project?.video.some(({ id }) => id === selection.at(-1)) ? time : null,
  );

function Properties() {
  const t = useT();
  const project = useProject();
  const id = useEditorState(({ selection }) => selection.at(-1));
  const item = inspected(project, id, usePlayhead());
  if (item) return panelOf(item);
  return (
    <div className="sv-nothing">
      <Icon name="i-properties-empty" />
      <p>{t(inspectorMessages.selectProperties)}</p>
    </div>
  );
}

/** Panels with a key start anew for each item, so that what was typed for one never shows for another. */
function panelOf(item: Inspected): ReactNode {
  switch (item.kind) {
    case 'transition':
      return <TransitionPanel {...item} />;
    case 'clip':
      return <ClipPanel {...item} />;
    case 'overlay':
      return <OverlayPanel {...item} />;
    case 'caption':
      return <CaptionPanel key={item.caption.id} caption={item.caption} />;
    case 'text':
      return <TextPanel key={item.text.id} text={item.text} />;
    case 'shape':
      return <ShapePanel shape={item.shape} />;
    case 'audio':
      return <AudioPanel key={item.audio.id} {...item} />;
    case 'facecam':
      return <FacecamPanel key={item.facecam.id} {...item} />;
  }
}
