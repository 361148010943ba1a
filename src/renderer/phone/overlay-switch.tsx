/*
 * Shows a row of buttons, one for each choice the parent offers, with the current one marked as
 * pressed. It keeps no selection of its own: a click only reports the choice, and the marking
 * moves once the parent passes the new value back. Turning the overlay off is also a choice, but
 * one without a mark or tooltip.
 */
import './overlay-switch.css';
import type { OverlayApp, PREVIEW_OVERLAYS } from '../../shared/settings/overlay-look.ts';
import instagram from '../frame/social-marks/instagram.svg';
import tiktok from '../frame/social-marks/tiktok.svg';
import { useT } from '../words/use-t.ts';
import { APP_NAMES } from './app-names.ts';
import { phoneSwitchMessages } from './phone-switch-messages.ts';
import shorts from './shorts/icons/shorts.svg';

type PreviewOverlay = (typeof PREVIEW_OVERLAYS)[number];

const MARKS: Readonly<Record<OverlayApp, string>> = { tiktok, shorts, reels: instagram };

/**
 * Being generic, it lets a parent that offers fewer choices receive only those in its handler's
 * type.
 */
interface OverlaySwitchProps<Choice> {
  value: Choice;
  choices: readonly Choice[];
  onChange: (choice: Choice) => void;
}

/** Picks the app whose screen is imitated. */
export function OverlaySwitch<Choice extends PreviewOverlay>({ value, choices, onChange }: OverlaySwitchProps<Choice>) {
  const t = useT();
  // With undefined, React leaves the title attribute out.
  const tip = (choice: PreviewOverlay) =>
    choice === 'off' ? undefined : t(phoneSwitchMessages.overlayShows, { app: APP_NAMES[choice] });
  return (
    <fieldset className="segp sv-overlay-switch" aria-label={t(phoneSwitchMessages.platformOverlay)}>
      {choices.map((choice) => (
        <button
          key={choice}
          type="button"
          className={choice === value ? 'on' : undefined}
          aria-pressed={choice === value}
          title={tip(choice)}
          onClick={() => onChange(choice)}
        >
          <ChoiceName choice={choice} />
        </button>
      ))}
    </fieldset>
  );
}

function ChoiceName({ choice }: { choice: PreviewOverlay }) {
  const t = useT();
  // Returning here narrows the choice to an app, which the lookup in MARKS needs.
  if (choice === 'off') return t(phoneSwitchMessages.overlayOff);
  return (
    <>
      <span className={`sv-app-mark ${choice}`}>
        <img src={MARKS[choice]} alt="" />
      </span>
      {APP_NAMES[choice]}
    </>
  );
}
