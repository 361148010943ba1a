/*
 * Offers to add a facecam to a clip, and tells how the search goes while one is being placed.
 */
import type { Clip } from '../../../../shared/project/clip.ts';
import { facecamChoice } from '../../../../shared/templates/template.ts';
import { useToolsWhy } from '../../../frame/tools-wait.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { addFacecam, canAddFacecam } from '../../facecams/add-facecam.ts';
import { facecamMessages } from '../../facecams/facecam-messages.ts';

/** Shows for a clip that has none yet. */
export function AddFacecamButton({ clip }: { clip: Clip }) {
  const t = useT();
  const editor = useEditor();
  const isPlacing = useEditorState(({ placingCam }) => placingCam);
  // Hidden while a design is open, and while something is viewed whose facecamChoice() is not
  // 'with'. After that canAddFacecam() decides for this clip.
  const canAdd = useEditorState(({ project, design, viewing }) => {
    const isSeen = !design && (!viewing || facecamChoice(viewing) === 'with');
    return isSeen && project !== null && canAddFacecam(project, clip);
  });
  // Called before the early return, since hooks must run on every render. Its text, if there is
  // one, replaces the usual words for searching.
  const why = useToolsWhy(t, isPlacing, ['ffmpeg']);
  if (!canAdd) return null;
  return (
    <button type="button" className="sv-chip" disabled={isPlacing} onClick={() => addFacecam(editor)}>
      <Icon name="ph-webcam" />
      {isPlacing ? (why?.text ?? t(facecamMessages.findingCam)) : t(facecamMessages.addFacecam)}
    </button>
  );
}
