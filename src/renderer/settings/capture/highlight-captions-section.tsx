/*
 * Shows the weekly highlight hours and lets the user choose how captions are written. The values
 * come from `settings` and each change goes out through `update`, with nothing kept in between. A
 * button or switch therefore shows its new position once the changed settings come back as props.
 */
import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import { CAPTION_STYLES } from '../../../shared/settings/choices.ts';
import { knownWeekHours } from '../../stores/weekly-hours.ts';
import { captionStyleMessages, captionStyleNames } from '../../words/caption-style-messages.ts';
import { useT } from '../../words/use-t.ts';
import { Section } from '../rows/section.tsx';
import { SettingRow } from '../rows/setting-row.tsx';
import { ToggleRow } from '../rows/toggle-row.tsx';
import { highlightCaptionsMessages } from './highlight-captions-messages.ts';

interface HighlightCaptionsSectionProps {
  settings: AppSettings;
  /**
   * Gets only the key that changed, such as `{ highlightCaptionEmojis: true }`, not the whole
   * settings.
   */
  update: (patch: SettingsPatch) => void;
}

/** How many highlights there are in a week, and how their captions are written. */
export function HighlightCaptionsSection({ settings, update }: HighlightCaptionsSectionProps) {
  const t = useT();
  // These texts are shared wording for caption styles, while the title and the weekly row use the
  // section's own messages.
  const { captionStyle, captionStyleDetail, captionEmojis, captionHashtags } = captionStyleMessages;
  // The first row only informs and has no control. In the style row, the class and `aria-pressed`
  // come from the same comparison, so what is seen and what a screen reader says agree. The style
  // names are also passed as `find`, since they stand on the buttons and not in the label.
  return (
    <Section id="highlight-captions" icon="i-chat" title={t(highlightCaptionsMessages.highlightCaptions)}>
      <SettingRow
        label={t(highlightCaptionsMessages.highlightsWeek)}
        detail={t(highlightCaptionsMessages.highlightsWeekDetail, { hours: knownWeekHours() })}
      />
      <SettingRow
        label={t(captionStyle)}
        detail={t(captionStyleDetail)}
        find={CAPTION_STYLES.map((style) => t(captionStyleNames[style]))}
      >
        <fieldset className="segp" aria-label={t(captionStyle)}>
          {CAPTION_STYLES.map((style) => (
            <button
              key={style}
              type="button"
              className={style === settings.highlightCaptionStyle ? 'on' : undefined}
              aria-pressed={style === settings.highlightCaptionStyle}
              onClick={() => update({ highlightCaptionStyle: style })}
            >
              {t(captionStyleNames[style])}
            </button>
          ))}
        </fieldset>
      </SettingRow>
      <ToggleRow
        label={t(captionEmojis)}
        on={settings.highlightCaptionEmojis}
        onChange={(highlightCaptionEmojis) => update({ highlightCaptionEmojis })}
      />
      <ToggleRow
        label={t(captionHashtags)}
        on={settings.highlightCaptionHashtags}
        onChange={(highlightCaptionHashtags) => update({ highlightCaptionHashtags })}
      />
    </Section>
  );
}
