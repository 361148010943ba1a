/*
 * Draws a chip for the clip itself and one for each look in the editor's state. A press writes the
 * chosen id to that state, and the pressed chip is then read back from it, so the chips hold no
 * state of their own.
 */
import './preview-as.css';
import { groupHandle, toldApart } from '../../../shared/accounts/groups.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { useT } from '../../words/use-t.ts';
import { useEditor, useEditorState } from '../controller/editor-context.ts';
import { handOffMessages } from '../hand-off/hand-off-messages.ts';
import { templatePanelMessages } from './template-panel-messages.ts';

/** Shows the clip as the files of the account groups will look; nothing where all get the same. */
export function PreviewAs() {
  const t = useT();
  const { set } = useEditor();
  const accounts = useAccounts();
  const looks = useEditorState((state) => state.looks);
  // Null stands for the clip itself and matches the id of the first chip.
  const viewedId = useEditorState(({ viewing }) => viewing?.id ?? null);
  if (!accounts || looks.length === 0) return null;

  // Changing the view also ends a drag and empties the selection, so neither carries over into
  // another look.
  const chip = (id: string | null, label: string, title?: string) => (
    <button
      key={id}
      type="button"
      className={id === viewedId ? 'sv-chip on' : 'sv-chip'}
      aria-pressed={id === viewedId}
      title={title}
      onClick={() => set({ viewingId: id, dragging: null, selection: [] })}
    >
      {label}
    </button>
  );
  return (
    <fieldset className="sv-preview-as" aria-label={t(templatePanelMessages.previewAs)}>
      <span className="sv-note">{t(templatePanelMessages.previewAs)}</span>
      {chip(null, t(handOffMessages.thisClip))}
      {looks.map(({ template, groupIds }) => {
        // Groups that yield no name are dropped before counting. Three names a, b and c give "a, b
        // +1", with all three in the tooltip.
        const names = groupIds.map((id) => toldApart(accounts, id, groupHandle)).filter(Boolean);
        const rest = names.length > 2 ? ` +${names.length - 2}` : '';
        return chip(template.id, names.slice(0, 2).join(', ') + rest, names.join(', '));
      })}
    </fieldset>
  );
}
