/*
 * Lays out the switches and choices for capturing live streams. The on/off settings share one
 * helper that builds a row from a key, while the choices map their lists of values to labelled
 * options. The current values are read from `settings` and each change is sent through `update` as
 * a patch of one key.
 */
import './live-capture-section.css';
import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import { AFTER_CLIP, CLIP_RECEIPT_LOOKS, CLIP_RECEIPT_SECONDS } from '../../../shared/settings/choices.ts';
import type { Message } from '../../../shared/words/message.ts';
import { useT } from '../../words/use-t.ts';
import { ChoiceRow } from '../rows/choice-row.tsx';
import { Section } from '../rows/section.tsx';
import { ToggleRow } from '../rows/toggle-row.tsx';
import { captureSearchNames } from '../search/capture-search-names-messages.ts';
import { afterClipMessages, captureMessages, receiptLookMessages } from './capture-messages.ts';

/**
 * Each name does several jobs: it is a key of the settings, of `captureMessages`, and, with
 * 'Detail' added, of the text below the label. 'showUptime' reads `settings.showUptime` and the
 * messages `showUptime` and `showUptimeDetail`. A new name needs all of these, and a `toggle` call
 * below to appear.
 */
type Switch =
  | 'rollingBuffer'
  | 'backgroundCaptions'
  | 'severalSounds'
  | 'showUptime'
  | 'showViewers'
  | 'showStreamTitle'
  | 'showReloadButton'
  | 'syncStreams'
  | 'pictureInPicture';

/** The usual length first. */
const LENGTHS = [30, 15, 60, 120] as const;

interface LiveCaptureSectionProps {
  settings: AppSettings;
  update: (patch: SettingsPatch) => void;
}

/** How live streams are recorded, shown and heard, and what follows a clip. Open streams follow at once. */
export function LiveCaptureSection({ settings, update }: LiveCaptureSectionProps) {
  const t = useT();
  // Not every switch has search names. The wider type allows a lookup by any `Switch`, and gives
  // undefined for those without.
  const names: Partial<Record<Switch, Message>> = captureSearchNames;
  // Called as a plain function, not used as a component. Defined inside the render, a component
  // would be a new type each time, and React would mount its rows afresh.
  const toggle = (key: Switch) => (
    <ToggleRow
      label={t(captureMessages[key])}
      detail={t(captureMessages[`${key}Detail`])}
      also={names[key]}
      on={settings[key]}
      onChange={(on) => update({ [key]: on })}
    />
  );
  // From 60 on, the length is told in minutes: 30 gives a count of 30 seconds, 60 gives 1 minute
  // and 120 gives 2. Lengths above a minute should be whole minutes, as 90 would give 1.5.
  const time = (seconds: number) =>
    seconds < 60 ? t(captureMessages.seconds, { count: seconds }) : t(captureMessages.minutes, { count: seconds / 60 });
  // The rows appear in the order written here. For the receipt's duration, 0 counts as "no limit"
  // in the label: being falsy, it gets `keepReceiptVisible` and never reaches `time`, which would
  // call it 0 seconds.
  return (
    <Section
      id="live-capture"
      icon="i-scissors"
      title={t(captureMessages.liveCapture)}
      also={captureSearchNames.liveCapture}
    >
      <p className="sv-note">{t(captureMessages.liveCaptureDetail)}</p>
      {toggle('rollingBuffer')}
      <ChoiceRow
        label={t(captureMessages.captureLength)}
        also={captureSearchNames.captureLength}
        find={[]}
        value={settings.captureSeconds}
        options={LENGTHS.map((value) => ({ value, label: time(value) }))}
        onChange={(captureSeconds) => update({ captureSeconds })}
      />
      {toggle('backgroundCaptions')}
      {toggle('severalSounds')}
      {toggle('showUptime')}
      {toggle('showViewers')}
      {toggle('showStreamTitle')}
      {toggle('showReloadButton')}
      {toggle('syncStreams')}
      {toggle('pictureInPicture')}
      <ChoiceRow
        label={t(captureMessages.afterClipping)}
        value={settings.afterClip}
        options={AFTER_CLIP.map((value) => ({ value, label: t(afterClipMessages[value]) }))}
        onChange={(afterClip) => update({ afterClip })}
      />
      <ChoiceRow
        label={t(captureMessages.clipReceiptDuration)}
        also={captureSearchNames.clipNotice}
        value={settings.clipReceiptSeconds}
        options={CLIP_RECEIPT_SECONDS.map((value) => ({
          value,
          label: value ? time(value) : t(captureMessages.keepReceiptVisible),
        }))}
        onChange={(clipReceiptSeconds) => update({ clipReceiptSeconds })}
      />
      <ChoiceRow
        label={t(captureMessages.clipReceiptLook)}
        also={captureSearchNames.clipNotice}
        value={settings.clipReceiptLook}
        options={CLIP_RECEIPT_LOOKS.map((value) => ({ value, label: t(receiptLookMessages[value]) }))}
        onChange={(clipReceiptLook) => update({ clipReceiptLook })}
      />
    </Section>
  );
}
