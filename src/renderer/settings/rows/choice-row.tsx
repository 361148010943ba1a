import type { Message } from '../../../shared/words/message.ts';
import { Dropdown, type DropdownOption } from '../../widgets/dropdown.tsx';
import { SettingRow } from './setting-row.tsx';

interface ChoiceRowProps<Value> {
  label: string;
  detail?: string;
  also?: Message;
  value: Value;
  options: readonly DropdownOption<Value>[];
  onChange: (value: Value) => void;
  /** What the search looks at besides the row's own words: the options, unless others are given. */
  find?: readonly string[];
}

/** A setting with a few values to pick from. */
export function ChoiceRow<Value>({ label, detail, also, value, options, onChange, find }: ChoiceRowProps<Value>) {
  const texts = find ?? options.map((option) => option.label);
  return (
    <SettingRow label={label} detail={detail} find={texts} also={also}>
      <Dropdown label={label} value={value} options={options} onChange={onChange} />
    </SettingRow>
  );
}
