/*
 * Offers a button that opens a popover with the settings for all captions: style, language, emojis
 * and hashtags. The settings aren't held here: a press sends a patch of one setting through
 * onChange, and the controls change when the new settings come back as a prop. A status note
 * stands beside the button while a rewrite takes long.
 */
import { useId } from 'react';
import { languageName, menusLanguage } from '../../../../shared/captions/caption-languages.ts';
import { captionChoiceOf } from '../../../../shared/highlights/caption-choice.ts';
import type { AppSettings, SettingsPatch } from '../../../../shared/settings/app-settings.ts';
import { useTakingLong } from '../../../frame/tools-wait.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { captionStyleMessages } from '../../../words/caption-style-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { StyleChoice } from './style-choice.tsx';

/** What is rewritten sooner needs no word. */
const REWRITING_SHOWN_AFTER_MS = 300;

interface CaptionStyleMenuProps {
  settings: AppSettings | null;
  onChange: (patch: SettingsPatch) => void;
  isRewriting: boolean;
  /** What is spoken in the VOD. */
  spoken: string | undefined;
}

/** How all captions are written. */
export function CaptionStyleMenu({ settings, onChange, isRewriting, spoken }: CaptionStyleMenuProps) {
  const t = useT();
  // Ties the button to its popover through popoverTarget; useId keeps the pair apart from that of
  // another menu on the page.
  const id = useId();
  const isSlow = useTakingLong(isRewriting, REWRITING_SHOWN_AFTER_MS);
  const name = t(captionStyleMessages.captionStyle);
  // The language choice below shows only where the spoken language is known and isn't this one, as
  // otherwise both answers would mean the same language.
  const mine = menusLanguage(t.language);
  // Null without settings: the button is then disabled, no style is picked and both switches read
  // as off.
  const choice = settings && captionChoiceOf(settings, t.language);
  return (
    <span className="sv-caption-style">
      {isSlow && (
        <span className="sv-note" role="status">
          {t(highlightMessages.rewritingCaptions)}
        </span>
      )}
      <button
        type="button"
        className="btn sv-quiet sv-icon sv-small"
        title={name}
        aria-label={name}
        disabled={!choice}
        popoverTarget={id}
      >
        <Icon name="i-chat" />
      </button>
      <fieldset id={id} popover="auto" aria-label={name}>
        <StyleChoice style={choice?.style} onStyle={(highlightCaptionStyle) => onChange({ highlightCaptionStyle })} />
        <p className="sv-note">{t(captionStyleMessages.captionStyleDetail)}</p>
        {spoken !== undefined && spoken !== mine && (
          <fieldset className="seg" aria-label={t(highlightMessages.captionLanguage)}>
            {(['stream', 'mine'] as const).map((highlightCaptionLanguage) => {
              // Read from the setting itself and not from `choice`, so neither button is pressed
              // while there are no settings.
              const isPicked = settings?.highlightCaptionLanguage === highlightCaptionLanguage;
              return (
                <button
                  key={highlightCaptionLanguage}
                  type="button"
                  className={isPicked ? 'on' : undefined}
                  aria-pressed={isPicked}
                  onClick={() => onChange({ highlightCaptionLanguage })}
                >
                  {highlightCaptionLanguage === 'mine'
                    ? languageName(mine, t.language)
                    : t(highlightMessages.sameAsStream)}
                </button>
              );
            })}
          </fieldset>
        )}
        <Switch
          name={t(captionStyleMessages.captionEmojis)}
          on={choice?.emojis ?? false}
          onChange={(highlightCaptionEmojis) => onChange({ highlightCaptionEmojis })}
        />
        <Switch
          name={t(captionStyleMessages.captionHashtags)}
          on={choice?.hashtags ?? false}
          onChange={(highlightCaptionHashtags) => onChange({ highlightCaptionHashtags })}
        />
      </fieldset>
    </span>
  );
}

/**
 * Holds no state: it reports the opposite of `on`, and turns only once the new value arrives in
 * `on`.
 */
const Switch = ({ name, on, onChange }: { name: string; on: boolean; onChange: (on: boolean) => void }) => (
  <label>
    {name}
    <button
      type="button"
      role="switch"
      aria-checked={on}
      aria-label={name}
      className="toggle"
      onClick={() => onChange(!on)}
    />
  </label>
);
