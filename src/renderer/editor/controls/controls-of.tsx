import type { ReactNode } from 'react';
import { ColorPicker } from '../../widgets/color-picker.tsx';
import type { NumberRules } from './number-entry.ts';
import { NumberField } from './number-field.tsx';
import { PercentRow, type PercentRules } from './slider-row.tsx';
import { SwitchRow } from './switch-row.tsx';

type KeyOf<Item, Value> = { [Key in keyof Item]-?: Item[Key] extends Value ? Key : never }[keyof Item];

/**
 * Makes the controls of one record: each shows a field of it and reports a patch of that field. Where the usual value
 * is given, a button brings it back.
 */
export function controlsOf<Item extends object>(
  item: Item,
  usual: Partial<Item>,
  onPatch: (patch: Partial<Item>, final: boolean) => void,
) {
  const patch = (key: keyof Item) => (value: unknown, final: boolean) =>
    onPatch({ [key]: value } as Partial<Item>, final);
  return {
    number: (key: KeyOf<Item, number>, label: string, unit = '', rules: NumberRules = {}) => (
      <NumberField
        {...rules}
        label={label}
        unit={unit}
        value={item[key] as number}
        reset={usual[key] as number | undefined}
        onChange={patch(key)}
      />
    ),
    percent: (key: KeyOf<Item, number>, label: string, rules: PercentRules = {}) => (
      <PercentRow
        {...rules}
        label={label}
        share={item[key] as number}
        reset={usual[key] as number | undefined}
        onChange={patch(key)}
      />
    ),
    /** The controls within show while it is on. */
    toggle: (key: KeyOf<Item, boolean>, label: string, within?: ReactNode) => (
      <SwitchRow label={label} isOn={item[key] as boolean} onChange={(isOn) => patch(key)(isOn, true)}>
        {within}
      </SwitchRow>
    ),
    colour: (key: KeyOf<Item, string>, label: string) => (
      <ColorPicker label={label} value={item[key] as string} onChange={patch(key)} />
    ),
  };
}
