import './platform-picker.css';
import { SOCIAL_MARKS, SOCIAL_PLATFORMS, type SocialPlatform } from '../../shared/accounts/social-platforms.ts';
import { SocialMark } from '../frame/social-marks/social-mark.tsx';
import { useT } from '../words/use-t.ts';
import { socialMessages } from './social-messages.ts';

interface PlatformPickerProps {
  picked: SocialPlatform | null;
  onPick: (platform: SocialPlatform) => void;
  /** A press is done with the choice; the arrow keys may still go on. */
  onPressed: () => void;
  /** The picked one, or the first, gets the focus as the dialog opens. */
  autoFocus: boolean;
}

export function PlatformPicker({ picked, onPick, onPressed, autoFocus }: PlatformPickerProps) {
  const t = useT();
  return (
    <fieldset className="sv-platforms" aria-label={t(socialMessages.platform)}>
      {SOCIAL_PLATFORMS.map((platform) => (
        // biome-ignore lint/a11y/useKeyWithClickEvents: the keys go to the radio button inside
        <label key={platform} className="sv-inset" onClick={(event) => event.detail > 0 && onPressed()}>
          <input
            type="radio"
            name="platform"
            className="sv-hidden"
            checked={platform === picked}
            data-autofocus={(autoFocus && platform === (picked ?? SOCIAL_PLATFORMS[0])) || undefined}
            onChange={() => onPick(platform)}
          />
          <SocialMark platform={platform} />
          {SOCIAL_MARKS[platform].name}
        </label>
      ))}
    </fieldset>
  );
}
