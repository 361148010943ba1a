import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { controlMessages } from './control-messages.ts';

/** Brings one value back to what it usually is. Shown only while it is another one. */
export function ResetValue({ name, onReset }: { name: string; onReset: () => void }) {
  const label = useT()(controlMessages.resetValue, { name });
  return (
    <button
      type="button"
      className="sv-reset"
      aria-label={label}
      title={label}
      // A field that is being typed into must not take what was typed as it loses the keyboard.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onReset}
    >
      <Icon name="ph-arrow-counter-clockwise" />
    </button>
  );
}
