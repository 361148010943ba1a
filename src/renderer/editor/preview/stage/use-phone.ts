/*
 * Gathers what the phone overlay needs from the settings and the project, with defaults for as
 * long as there are no settings. The share played is handed out as a subscription with a getter,
 * so this hook itself doesn't follow the time.
 */
import { useMemo } from 'react';
import { projectLength } from '../../../../shared/project/queries.ts';
import { ASPECT_RATIO } from '../../../../shared/project/settings.ts';
import { DEFAULT_OVERLAY_DETAILS } from '../../../../shared/settings/overlay-details.ts';
import { DEFAULT_OVERLAY_LOOK } from '../../../../shared/settings/overlay-look.ts';
import { useOverlayScene } from '../../../phone/scene/use-overlay-scene.ts';
import { useSettings } from '../../../stores/settings-store.ts';
import { useEditor, useProject } from '../../controller/editor-context.ts';

/** The phone that the settings put around the edit, and how much of the edit has played. */
export function usePhone() {
  const editor = useEditor();
  const project = useProject();
  const [settings] = useSettings();
  const app = settings?.previewOverlay ?? 'off';
  const shown = useOverlayScene({
    app: app === 'off' ? undefined : app,
    look: settings?.overlayLook ?? DEFAULT_OVERLAY_LOOK,
    details: settings?.overlayDetails ?? DEFAULT_OVERLAY_DETAILS,
    streamerId: project.streamerId,
    aspect: ASPECT_RATIO[project.settings.aspect],
    seconds: projectLength(project),
  });
  // The memo keeps the same object for as long as the editor is the same, so subscribers needn't
  // start over.
  const played = useMemo(() => {
    const share = () => {
      const state = editor.now();
      // At 15 of 60 seconds this gives 0.25. An empty edit divides by 1 in place of 0.
      return state.project ? state.time / (projectLength(state.project) || 1) : 0;
    };
    return { subscribe: editor.subscribe, current: share };
  }, [editor]);
  return { shown, played };
}
