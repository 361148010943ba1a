/*
 * Shows the progress of a download of the tools, and nothing in other states or before a status
 * has come. A problem takes precedence over progress: its sentence and the help replace the
 * percentage. Otherwise the wait for a connection decides which pair of text and spoken label is
 * used.
 */
import type { CSSProperties } from 'react';
import { failureSentence } from '../../../shared/words/failure.ts';
import { useToolsStatus } from '../../stores/status-mirrors.ts';
import { GetHelp } from '../../words/get-help.tsx';
import { useT } from '../../words/use-t.ts';
import { toolsPercent, toolsWait } from '../tools-wait.ts';
import { topBarMessages } from './top-bar-messages.ts';

/** How far the tools are that the application fetches for itself. */
export function ToolsPill() {
  const t = useT();
  const tools = useToolsStatus();
  if (tools?.state !== 'downloading') return null;
  if (tools.problem) {
    return (
      <span role="status" className="tools-pill tools-problem" aria-label={toolsWait(t, tools) ?? undefined}>
        {t(failureSentence(tools.problem) ?? topBarMessages.toolsFailed)}
        <GetHelp />
      </span>
    );
  }
  const percent = toolsPercent(tools);
  const [text, label] = tools.waiting
    ? [t(topBarMessages.waitingConnection), t(topBarMessages.toolsWaiting)]
    : [
        t.rich(topBarMessages.downloadingTools, { percent, b: (words) => <b>{words}</b> }),
        t(topBarMessages.downloadingToolsLabel, { percent }),
      ];
  // The style sheet reads the progress from `--done`, so 42 becomes `42%`; `CSSProperties` knows
  // no custom properties, hence the cast.
  return (
    <span role="status" className="tools-pill" aria-label={label} style={{ '--done': `${percent}%` } as CSSProperties}>
      {text}
    </span>
  );
}
