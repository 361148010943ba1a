/*
 * Shows the editor with its panels. The screen makes one editor, runs it while mounted and hands
 * it down through context; the workspace reads its state there and stays empty until a project has
 * arrived, while the top bar shows from the beginning.
 */
import './editor-screen.css';
import { useEffect, useState } from 'react';
import type { AppSettings } from '../../shared/settings/app-settings.ts';
import { TopBar } from '../frame/top-bar/top-bar.tsx';
import { Inspector } from '../inspector/inspector.tsx';
import { ProjectPanel } from '../inspector/project-panel.tsx';
import { Preview } from '../preview/preview.tsx';
import { createEditor } from './controller/editor.ts';
import { EditorContext, useEditorState } from './controller/editor-context.ts';
import { MediaPanel } from './media-panel/media-panel.tsx';
import { Timeline } from './timeline/timeline.tsx';

/** Cuts and arranges one clip. */
export function EditorScreen({ settings }: { settings: AppSettings }) {
  // The function itself is passed, not its result: React calls it to set up the state, where a
  // call here would build another editor on every render.
  const [editor] = useState(createEditor);
  // What `start` answers becomes the effect's cleanup, so leaving the screen ends the listening
  // and a project that arrives later is ignored.
  useEffect(() => editor.start(), [editor]);
  return (
    <EditorContext value={editor}>
      <TopBar screen="editor" />
      <Workspace layout={settings.editorLayout} />
    </EditorContext>
  );
}

function Workspace({ layout }: { layout: AppSettings['editorLayout'] }) {
  const isOpen = useEditorState(({ project }) => project !== null);
  if (!isOpen) return <main />;
  // Another layout changes only this attribute; the panels keep their places in the tree and so
  // stay mounted.
  return (
    <main className="sv-editor" data-layout={layout}>
      <div className="sv-editor-media">
        <MediaPanel />
      </div>
      <div className="sv-editor-project">
        <ProjectPanel />
      </div>
      <div className="sv-editor-preview">
        <Preview />
      </div>
      <div className="sv-editor-inspector">
        <Inspector />
      </div>
      <div className="sv-editor-timeline">
        <Timeline />
      </div>
    </main>
  );
}
