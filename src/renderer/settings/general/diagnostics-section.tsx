/*
 * Gathers what helps when something goes wrong: a report with a support code, the switches for
 * what the app shares, and the version with a link to help. The switches pass through `settings`
 * and `update` like those of other sections. The support row keeps its own state for sending,
 * failing and showing the code, and the version row waits for the app's info.
 */
import { useEffect, useState } from 'react';
import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import { feedbackMessages } from '../../frame/feedback/feedback-messages.ts';
import { useAppInfo } from '../../stores/app-info.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { GetHelp } from '../../words/get-help.tsx';
import { useT } from '../../words/use-t.ts';
import { Section } from '../rows/section.tsx';
import { SettingRow } from '../rows/setting-row.tsx';
import { ToggleRow } from '../rows/toggle-row.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { settingsMessages } from '../settings-messages.ts';

/**
 * Each key names a setting, a message and a set of search names at once. The order is the one on
 * screen.
 */
const SWITCHES = ['analytics', 'crashReports', 'discordPresence'] as const;

interface DiagnosticsSectionProps {
  settings: AppSettings;
  update: (patch: SettingsPatch) => void;
}

export function DiagnosticsSection({ settings, update }: DiagnosticsSectionProps) {
  const t = useT();
  return (
    <Section id="diagnostics" icon="i-share" title={t(settingsMessages.diagnostics)} also={searchNames.diagnostics}>
      <SupportCodeRow />
      {SWITCHES.map((key) => (
        <ToggleRow
          key={key}
          label={t(settingsMessages[key])}
          also={searchNames[key]}
          on={settings[key]}
          onChange={(on) => update({ [key]: on })}
        />
      ))}
      <VersionRow />
    </Section>
  );
}

/** How long the button shows the code that it copied. */
const CODE_SHOWN_MS = 4000;

/** Sends a report, and copies the code by which it is found. */
function SupportCodeRow() {
  const t = useT();
  // An object, not the bare string, so that getting the same code again still counts as a change
  // and starts the time afresh.
  const [copied, setCopied] = useState<{ code: string } | null>(null);
  const [isSending, setIsSending] = useState(false);
  const [problem, setProblem] = useState<'offline' | 'failed' | null>(null);
  // The cleanup stops the old timer when another code arrives or the row goes away. With a code at
  // 0 s and a second at 3 s, the button shows the second until 7 s and is not cut off at 4 s.
  useEffect(() => {
    if (!copied) return;
    const timer = setTimeout(() => setCopied(null), CODE_SHOWN_MS);
    return () => clearTimeout(timer);
  }, [copied]);
  const copy = async () => {
    setIsSending(true);
    setProblem(null);
    try {
      // The code and the summary come from one answer, so the text on the clipboard belongs to the
      // code on the button.
      const { code, summary } = await strovia.supportReport();
      setCopied({ code });
      // Without a clipboard the code can still be read off the button.
      strovia.copyText(`${code}\n${summary}`).catch((error) => console.error('[settings] nothing was copied', error));
    } catch (error) {
      console.error('[settings] there is no support code', error);
      // Tells the likely cause by whether the browser believes itself online at this moment. Both
      // values are keys of `feedbackMessages`.
      setProblem(navigator.onLine ? 'failed' : 'offline');
    }
    // Reached after success and failure alike, because the catch above does not throw again. The
    // copying is not awaited, so it does not hold the spinner.
    setIsSending(false);
  };
  const label = t(settingsMessages.supportCode);
  return (
    <SettingRow
      label={label}
      detail={
        problem && (
          <span role="alert" className="sv-problem">
            {t(feedbackMessages[problem])} <GetHelp />
          </span>
        )
      }
      find={[t(settingsMessages.diagnostics)]}
      also={searchNames.supportCode}
    >
      <button type="button" className="btn" aria-busy={isSending} onClick={copy}>
        {isSending && <span className="sv-spinner" />}
        {copied?.code ?? label}
      </button>
    </SettingRow>
  );
}

function VersionRow() {
  const t = useT();
  const info = useAppInfo();
  // No row at all until the info is there, as its label is the version. Without a `helpLink` the
  // row still names the version, but leaves out the detail and the link.
  if (!info) return null;
  const help = t(commonMessages.getHelp);
  return (
    <SettingRow
      label={`Strovia ${info.version}`}
      detail={info.helpLink ? t(settingsMessages.helpDetail) : undefined}
      find={['Version Strovia Discord bug', help]}
      also={searchNames.version}
    >
      {info.helpLink && (
        <a className="btn" href={info.helpLink} target="_blank" rel="noreferrer">
          {help}
        </a>
      )}
    </SettingRow>
  );
}
