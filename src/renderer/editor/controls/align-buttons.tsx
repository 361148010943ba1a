import type { Message } from '../../../shared/words/message.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { align } from '../commands/align.ts';
import { useEditor } from '../controller/editor-context.ts';
import type { Alignment } from '../geometry/box-bounds.ts';
import { controlMessages } from './control-messages.ts';

type Button = readonly [Alignment, icon: string, name: Message];

const ACROSS: readonly Button[] = [
  ['left', 'ph-align-left', controlMessages.alignLeft],
  ['centre-x', 'ph-align-center-horizontal', controlMessages.alignCenterHorizontally],
  ['right', 'ph-align-right', controlMessages.alignRight],
];
const DOWN: readonly Button[] = [
  ['top', 'ph-align-top', controlMessages.alignTop],
  ['centre-y', 'ph-align-center-vertical', controlMessages.alignCenterVertically],
  ['bottom', 'ph-align-bottom', controlMessages.alignBottom],
];

/** Moves the selected picture to an edge or the middle of the frame. */
export function AlignButtons() {
  const t = useT();
  const editor = useEditor();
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
    <fieldset className="sv-control sv-fields" aria-label={t(controlMessages.align)}>
      {buttons(ACROSS)}
      {buttons(DOWN)}
    </fieldset>
  );
}
