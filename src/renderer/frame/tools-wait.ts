import { useEffect, useState } from 'react';
import type { ToolName, ToolsStatus } from '../../shared/system/tools-status.ts';
import { explainFailure } from '../../shared/words/failure.ts';
import type { Translator } from '../../shared/words/translator.ts';
import { useToolsStatus } from '../stores/status-mirrors.ts';
import { topBarMessages } from './top-bar/top-bar-messages.ts';

/** Why work takes long that needs tools which are still being fetched. */

const SLOW_MS = 10_000;

type Downloading = Extract<ToolsStatus, { state: 'downloading' }>;

/** The download that the work waits for, if it needs any of the missing tools; without a list it needs them all. */
const waitedFor = (tools: ToolsStatus | null, needs?: readonly ToolName[]): Downloading | null =>
  tools?.state === 'downloading' && (!needs || needs.some((tool) => tools.missing.includes(tool))) ? tools : null;

/** Whether it has come to a stop, and the user may want help. */
const toolsStopped = (tools: ToolsStatus | null, needs?: readonly ToolName[]) =>
  Boolean(waitedFor(tools, needs)?.problem);

export const toolsPercent = ({ done, total }: Downloading) =>
  total > 0 ? Math.min(100, Math.floor((done / total) * 100)) : 0;

export function toolsWait(t: Translator, tools: ToolsStatus | null, needs?: readonly ToolName[]): string | null {
  const download = waitedFor(tools, needs);
  if (!download) return null;
  if (download.problem) return explainFailure(t, t(topBarMessages.toolsFailed), download.problem);
  if (download.waiting) return t(topBarMessages.waitingConnection);
  return t(topBarMessages.downloadingToolsLabel, { percent: toolsPercent(download) });
}

/** True once `waiting` has lasted for the given time without a break. */
export function useTakingLong(waiting: boolean, ms = SLOW_MS): boolean {
  const [long, setLong] = useState(false);
  useEffect(() => {
    if (!waiting) return;
    const timer = setTimeout(() => setLong(true), ms);
    return () => {
      clearTimeout(timer);
      setLong(false);
    };
  }, [waiting, ms]);
  return waiting && long;
}

/** What holds up work that has been waiting for 10 seconds, when it is the tools; with `stopped`, help is due. */
export function useToolsWhy(t: Translator, waiting: boolean, needs: readonly ToolName[]) {
  const tools = useToolsStatus(useTakingLong(waiting));
  const text = toolsWait(t, tools, needs);
  return text === null ? null : { text, stopped: toolsStopped(tools, needs) };
}
