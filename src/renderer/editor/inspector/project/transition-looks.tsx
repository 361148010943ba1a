import './transition-looks.css';
import { selectedTransition, transitionAt } from '../../../../shared/edits/transition-edits.ts';
import { TRANSITION_LOOKS } from '../../../../shared/project/transition.ts';
import { applyLook } from '../../commands/transitions.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { LookTile } from '../../preview/transitions/look-tile.tsx';

/** Every way from one picture to the next, for the selected place or the one nearest to the playhead. */
export function TransitionLooks() {
  const editor = useEditor();
  const current = useEditorState(({ project, selection }) => {
    const place = selectedTransition(selection.at(-1) ?? '');
    return project && place && transitionAt(project, place)?.look;
  });
  return (
    <div className="sv-looks">
      {TRANSITION_LOOKS.map((look) => (
        <LookTile key={look} look={look} on={look === current} onApply={(look) => applyLook(editor, look)} />
      ))}
    </div>
  );
}
