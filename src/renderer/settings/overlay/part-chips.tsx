import { OVERLAY_PARTS, type OverlayApp, type OverlayLook } from '../../../shared/settings/overlay-look.ts';
import { APP_NAMES } from '../../phone/app-names.ts';
import { useT } from '../../words/use-t.ts';
import { Field } from '../rows/field.tsx';
import { overlaySearchNames } from '../search/overlay-search-names-messages.ts';
import { overlayMessages } from './overlay-messages.ts';
import { PART_LABELS } from './part-label-messages.ts';

interface PartChipsProps {
  app: OverlayApp;
  parts: OverlayLook['parts'];
  /** Those that the chosen phone never shows. */
  idle: readonly string[];
  onChange: (part: string, isOn: boolean) => void;
}

/** Which parts of an app's screen are drawn. */
export function PartChips({ app, parts, idle, onChange }: PartChipsProps) {
  const t = useT();
  const label = t(overlayMessages.shown, { app: APP_NAMES[app] });
  const isOn: Readonly<Record<string, boolean>> = parts[app];
  return (
    <Field find={[label]} also={overlaySearchNames.overlayParts}>
      <fieldset className="sv-overlay-field" aria-label={label}>
        <span className="sv-label">{label}</span>
        <span className="sv-overlay-parts">
          {(Object.keys(OVERLAY_PARTS[app]) as (keyof typeof PART_LABELS)[]).map((part) => (
            <button
              key={part}
              type="button"
              className={isOn[part] ? 'sv-chip on' : 'sv-chip'}
              aria-pressed={isOn[part]}
              disabled={idle.includes(part)}
              onClick={() => onChange(part, !isOn[part])}
            >
              {t(PART_LABELS[part])}
            </button>
          ))}
        </span>
      </fieldset>
    </Field>
  );
}
