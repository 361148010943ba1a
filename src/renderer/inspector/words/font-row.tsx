/*
 * A searchable dropdown of fonts under a translated label. The row holds no choice of its own: a
 * pick goes to `onPick`, and the caller has to pass the new `value` back in.
 */
import { Dropdown, type DropdownOption } from '../../widgets/dropdown.tsx';
import { useT } from '../../words/use-t.ts';
import { editorMessages } from '../../workspace/editor-messages.ts';

interface FontRowProps {
  options: readonly DropdownOption<string>[];
  value: string;
  placeholder: string;
  onPick: (font: string) => void;
}

export function FontRow({ options, value, placeholder, onPick }: FontRowProps) {
  const t = useT();
  return (
    <div className="sv-control">
      <Dropdown
        label={t(editorMessages.font)}
        placeholder={placeholder}
        search={t(editorMessages.searchFonts)}
        options={options}
        value={value}
        onChange={onPick}
      />
    </div>
  );
}
