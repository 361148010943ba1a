import './editor-screen.css';
import { type CSSProperties, useEffect, useState } from 'react';
import type { AppSettings } from '../../shared/settings/app-settings.ts';
import { useEditingClip } from '../frame/presence-scene.ts';
import { hashFor, hashParam } from '../frame/routes/routes.ts';
import { TopBar } from '../frame/top-bar/top-bar.tsx';
import { useSettings } from '../stores/settings-store.ts';
import { RemoveFacecamDialog } from '../templates/remove-facecam-dialog.tsx';
import { FontsDialog } from '../text/fonts/fonts-dialog.tsx';
import { Toast } from '../widgets/toast.tsx';
import { followWantedCaptions } from './captions/ask-for-captions.ts';
import { followSound } from './captions/follow-sound.ts';
import { ReplaceCaptionsDialog } from './captions/replace-captions-dialog.tsx';
import { listenForKeys } from './commands/keys.ts';
import { createEditor } from './controller/editor.ts';
import { EditorContext, useEditor, useEditorState } from './controller/editor-context.ts';
import { followVideos } from './facecams/search-videos.ts';
import { FileBanner } from './file-banner.tsx';
import { RenderButton } from './hand-off/render-button.tsx';
import { RenderDialog } from './hand-off/render-dialog.tsx';
import { useFitPanelTabs } from './inspector/fit-panel-tabs.ts';
import { Inspector } from './inspector/inspector.tsx';
import { ProjectPanel } from './inspector/project/project-panel.tsx';
import { MediaPanel } from './media-panel/media-panel.tsx';
import { MissingMediaDialog } from './missing-media-dialog.tsx';
import { Preview } from './preview/preview.tsx';
import { SampleNotice } from './templates/design/sample-notice.tsx';
import { Timeline } from './timeline/timeline.tsx';

interface EditorScreenProps {
  settings: AppSettings;
  /** Whose steps come back when the same clip is opened again. */
  userId: string;
}

/** Cuts and arranges one clip. */
export function EditorScreen({ settings, userId }: EditorScreenProps) {
  const [{ editorLayout }] = useSettings(settings);
  const [editor] = useState(() => createEditor(userId));
  useEffect(() => {
    const stops = [
      listenForKeys(editor),
      followWantedCaptions(editor),
      followSound(editor),
      followVideos(editor),
      editor.start(takeWish()),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [editor]);
  return (
    <EditorContext value={editor}>
      <TopBar screen="editor">
        <RenderButton />
      </TopBar>
      <main className="sv-editor-screen">
        <FileBanner />
        <SampleNotice />
        <Workspace layout={editorLayout} />
      </main>
      <MissingMediaDialog />
      <RenderDialog />
      <RemoveFacecam />
      <ReplaceCaptionsDialog />
      <ChooseFont />
      <EditToast />
    </EditorContext>
  );
}

/** Takes the wish out of the address: after a reload the clip is there again. */
function takeWish(): 'new template' | undefined {
  if (hashParam(location.hash, 'template') !== 'new') return undefined;
  history.replaceState(null, '', hashFor('editor'));
  return 'new template';
}

/** Every panel has a named place; it fills it and scrolls by itself. */
function Workspace({ layout }: { layout: AppSettings['editorLayout'] }) {
  const isOpen = useEditorState(({ project }) => project !== null);
  const revision = useEditorState(({ mediaRevision }) => mediaRevision);
  const timelineHeight = useEditorState((state) => state.timelineHeight);
  const [workspace, setWorkspace] = useState<HTMLElement | null>(null);
  useEditingClip(useEditorState(({ base, design }) => base !== null && !design));
  useFitPanelTabs(workspace);
  if (!isOpen) return null;
  return (
    <div
      key={revision}
      ref={setWorkspace}
      className="sv-editor"
      data-layout={layout}
      style={{ '--timeline': `${timelineHeight}px` } as CSSProperties}
    >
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
    </div>
  );
}

function RemoveFacecam() {
  const { set, applyTemplate } = useEditor();
  const template = useEditorState(({ removingFacecams }) => removingFacecams);
  if (!template) return null;
  return (
    <RemoveFacecamDialog
      name={template.name}
      onCancel={() => set({ removingFacecams: null })}
      onRemove={() => applyTemplate(template, 'facecams too')}
    />
  );
}

function ChooseFont() {
  const { set } = useEditor();
  const wanted = useEditorState(({ choosingFont }) => choosingFont);
  if (!wanted) return null;
  const close = () => set({ choosingFont: null });
  return <FontsDialog firstQuery={wanted.query} onPick={wanted.apply} onClose={close} />;
}

function EditToast() {
  const { set } = useEditor();
  const toast = useEditorState((state) => state.toast);
  return (
    <div className="sv-editor-toast" aria-live="polite">
      {toast && <Toast note={toast} onDone={() => set({ toast: null })} />}
    </div>
  );
}
