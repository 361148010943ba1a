/*
 * Puts a running search into words: the title, what follows it, further lines, and the reason when
 * the tools hold it up. The big button and the bar above the list both take their words from here,
 * so they agree. The time left appears in one place only: after the title, or on a line of its own
 * when the search is slower here.
 */
import type { Translator } from '../../../../shared/words/translator.ts';
import { formatHoursMinutes } from '../../../frame/display-formats.ts';
import { useToolsWhy } from '../../../frame/tools-wait.ts';
import { useT } from '../../../words/use-t.ts';
import { captureText } from '../../clipping/capture-text.ts';
import { wholeMinutes } from '../estimates/steady-minutes.ts';
import type { TimeLeft } from '../estimates/time-left.ts';
import type { WorkingBox } from '../figures/search-box.ts';
import { minutesLeft } from '../figures/weekly-hours.ts';
import { highlightMessages } from '../highlight-messages.ts';

export const FIND_NEEDS = ['ffmpeg', 'whisper'] as const;

export interface FindingWords {
  readonly title: string;
  /** Goes on after the title. */
  readonly after: string | null;
  readonly lines: readonly string[];
  /** What holds the search up, when it is the tools. */
  readonly tools: { readonly text: string; readonly stopped: boolean } | null;
}

/**
 * `captureText` takes seconds and `formatHoursMinutes` minutes: 12 minutes go on as 720, while 75
 * stay 75.
 */
function leftText(seconds: number, t: Translator): string {
  const minutes = wholeMinutes(seconds);
  return minutes < 60 ? captureText(minutes * 60, t) : formatHoursMinutes(minutes, t);
}

/** What is said of a search; null where there is none. */
export function useFindingWords(box: WorkingBox | null, time: TimeLeft | null): FindingWords {
  const t = useT();
  const tools = useToolsWhy(t, box !== null && !box.checking && box.setup === null, FIND_NEEDS);
  const title = t(box?.checking ? highlightMessages.checking : highlightMessages.finding);
  if (!box) return { title, after: null, lines: [], tools: null };
  // A list from viewers' clips gets a time only once its captions are being written.
  const isTimed = !tools && !box.waiting && !box.checking && (!box.free || box.captions);
  const left = isTimed && time ? t(highlightMessages.timeLeft, { duration: leftText(time.left, t) }) : null;
  // Setup is asked first, because such a box is marked as waiting too and would otherwise read as
  // waiting for its turn.
  const after = () => {
    if (box.setup !== null) return t(highlightMessages.firstSetup, { percent: Math.floor(box.setup * 100) });
    if (box.waiting) return box.checking || tools ? null : t(highlightMessages.waitingTurn);
    return time?.slower ? null : left;
  };
  const lines: string[] = [];
  if (left && time?.slower) lines.push(`${t(highlightMessages.slowerHere)} · ${left}`);
  if (box.hoursLeft !== null) {
    // Less than a minute counts as nothing: 0.01 hours are 0.6 minutes, floored to 0.
    const minutes = minutesLeft(box.hoursLeft);
    lines.push(
      minutes > 0
        ? t(highlightMessages.hoursLeft, { left: formatHoursMinutes(minutes, t) })
        : t(highlightMessages.noHoursLeft),
    );
  }
  return { title, after: after(), lines, tools };
}
