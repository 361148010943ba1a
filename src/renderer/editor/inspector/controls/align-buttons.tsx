/*
 * Draws two groups of three icon buttons, one for aligning across the frame and one for aligning
 * up and down. It takes no props and holds no state: a click hands the editor and the button's
 * alignment to align(), which finds out for itself what to move.
 */
import type { Message } from '../../../../shared/words/message.ts';
import type { Alignment } from '../../geometry/box-bounds.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { align } from '../../commands/align.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { editorMessages } from '../../editor-messages.ts';

/**
 * The alignment is both the argument for align() and the React key, so it must not repeat within a
 * group.
 */
type Button = readonly [Alignment, icon: string, name: Message];

const ACROSS: readonly Button[] = [
  ['left', 'ph-align-left', editorMessages.alignLeft],
  ['centre-x', 'ph-align-center-horizontal', editorMessages.alignCenterHorizontally],
  ['right', 'ph-align-right', editorMessages.alignRight],
];
const DOWN: readonly Button[] = [
  ['top', 'ph-align-top', editorMessages.alignTop],
  ['centre-y', 'ph-align-center-vertical', editorMessages.alignCenterVertically],
  ['bottom', 'ph-align-bottom', editorMessages.alignBottom],
];

/** Moves the selected picture to an edge or the middle of the frame. */
export function AlignButtons() {
  const t = useT();
  const editor = useEditor();
  // The buttons show only an icon, so the message serves as both the accessible name and the tip.
  const buttons = (group: readonly Button[]) => (
    <div className="seg">
      {group.map(([alignment, icon, name]) => (
        <button
          key={alignment}
          type="button"
          aria-label={t(name)}
          title={t(name)}
          onClick={() => align(editor, alignment)}
        >
          <Icon name={icon} />
        </button>
      ))}
    </div>
  );
  return (
    <fieldset className="sv-control sv-fields" aria-label={t(editorMessages.align)}>
      {buttons(ACROSS)}
      {buttons(DOWN)}
    </fieldset>
  );
}
