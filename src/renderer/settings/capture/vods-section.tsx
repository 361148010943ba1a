/*
 * Offers two switches for clipping from VODs. Both read `settings` and send their change through
 * `update`, keeping no state of their own.
 */
import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import { useT } from '../../words/use-t.ts';
import { Section } from '../rows/section.tsx';
import { ToggleRow } from '../rows/toggle-row.tsx';
import { captureSearchNames } from '../search/capture-search-names-messages.ts';
import { vodsMessages } from './vods-messages.ts';

interface VodsSectionProps {
  settings: AppSettings;
  update: (patch: SettingsPatch) => void;
}

/** How clips of past broadcasts are made. */
export function VodsSection({ settings, update }: VodsSectionProps) {
  const t = useT();
  // In the shorthand patches, the parameter's name is also the settings key, so renaming one
  // changes what is written. The second switch is stored as `highlightNextAfterClip`, though its
  // messages are called `nextAfterClip`.
  return (
    <Section id="vods" icon="i-scissors" title={t(vodsMessages.vods)}>
      <ToggleRow
        label={t(vodsMessages.keepClipCentred)}
        detail={t(vodsMessages.keepClipCentredDetail)}
        on={settings.keepClipCentred}
        onChange={(keepClipCentred) => update({ keepClipCentred })}
      />
      <ToggleRow
        label={t(vodsMessages.nextAfterClip)}
        detail={t(vodsMessages.nextAfterClipDetail)}
        also={captureSearchNames.nextAfterClip}
        on={settings.highlightNextAfterClip}
        onChange={(highlightNextAfterClip) => update({ highlightNextAfterClip })}
      />
    </Section>
  );
}
