import { fontMessages } from '../../../text/fonts/font-messages.ts';
import { Dropdown, type DropdownOption } from '../../../widgets/dropdown.tsx';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { textPanelMessages } from './text-panel-messages.ts';

interface FontRowProps {
  options: readonly DropdownOption<string>[];
  value: string;
  placeholder: string;
  /** The name of the button that adds fonts, where its tool tip does not tell it from others. */
  addName?: string;
  onPick: (font: string) => void;
}

/** The fonts that are there, and the way to all others. */
export function FontRow({ options, value, placeholder, addName, onPick }: FontRowProps) {
  const t = useT();
  const { set } = useEditor();
  const browse = (query: string) => set({ choosingFont: { query, apply: onPick } });
  return (
    <div className="sv-control sv-font-row">
      <Dropdown
        label={t(textPanelMessages.font)}
        placeholder={placeholder}
        search={t(fontMessages.searchFonts)}
        more={{ label: t(textPanelMessages.browseFonts), onPick: browse }}
        options={options}
        value={value}
        onChange={onPick}
      />
      <button
        type="button"
        className="btn sv-icon sv-small"
        aria-label={addName ?? t(textPanelMessages.addFonts)}
        title={t(textPanelMessages.addFonts)}
        onClick={() => browse('')}
      >
        <Icon name="i-plus" />
      </button>
    </div>
  );
}
