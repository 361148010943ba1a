interface ChoiceRowProps<Value extends string | number> {
  /** Its name; shown above it unless a heading says it already. */
  name: string;
  isNameShown?: boolean;
  /** Shown in place of the name, where there is no need to say so much. */
  label?: string;
  /** A sign stands in for a label that would take too much room. */
  options: readonly { value: Value; label: string; sign?: string | undefined; hint?: string }[];
  /** No option is picked when none has this value. */
  value: Value;
  onChange: (value: Value) => void;
}

/** A few values side by side, one of them picked. */
export const ChoiceRow = <Value extends string | number>(props: ChoiceRowProps<Value>) => (
  <div className="sv-control">
    {(props.isNameShown || props.label) && (
      <div className="sv-control-head">
        <span>{props.label ?? props.name}</span>
      </div>
    )}
    <fieldset className="seg" aria-label={props.name}>
      {props.options.map(({ value, label, sign, hint }) => (
        <button
          key={value}
          type="button"
          className={value === props.value ? 'on' : undefined}
          aria-pressed={value === props.value}
          aria-label={sign && label}
          title={hint ?? (sign && label)}
          onClick={() => props.onChange(value)}
        >
          {sign ?? label}
        </button>
      ))}
    </fieldset>
  </div>
);
