/*
 * Turns collected facts into labelled lines of text for a feedback report. It reads nothing from
 * the system itself, so the same facts give the same report. Facts that may be missing either
 * leave out their label or fall back to a word such as "Unknown". The log comes last and is cut to
 * a budget of its own.
 */
import type { WindowPlace } from '../../platform/app-window.ts';
import type { Display } from '../../platform/chromium/displays.ts';
import { bestEncoder, type EncoderStatus } from '../../shared/render/encoder-ranking.ts';
import type { AppSettings } from '../../shared/settings/app-settings.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { MAX_DETAIL_CHARS } from '../../shared/system/feedback-limits.ts';
import { type MachineInfo, memoryGigabytes } from '../../shared/system/machine-info.ts';
import type { Language } from '../../shared/words/language.ts';

/**
 * Everything the report is made from, gathered by the caller. The optional fields depend on an
 * open window and may be absent without harm to the rest.
 */
export interface FeedbackFacts {
  readonly version: string;
  readonly commit: string;
  readonly shipped: boolean;
  readonly machine: MachineInfo;
  readonly kernel: string;
  readonly architecture: string;
  readonly processor: string;
  /** The graphics card as the page knows it. */
  readonly gpu: string | null;
  /** Absent when the window has closed meanwhile. */
  readonly window?: WindowPlace;
  readonly display?: Display | undefined;
  readonly refreshHz?: number | null;
  readonly language: Language;
  readonly settings: Pick<AppSettings, 'language' | 'theme' | 'encoder'>;
  readonly encoders: EncoderStatus;
  readonly signIn: SignInStatus;
  /** What was logged lately, oldest first. */
  readonly activity: readonly string[];
}

/** What helps to understand a report, by its label. */
export function formatFeedbackDetails(facts: FeedbackFacts): Record<string, string> {
  const { version, commit, shipped, machine, gpu, window, display, language, settings, signIn } = facts;
  const vendors = machine.gpuVendors.length > 0 ? `(present: ${machine.gpuVendors.join(', ')})` : null;
  // Null, undefined and 0 all leave the rate out; 143.9 becomes 144 Hz.
  const refresh = facts.refreshHz ? `, ${Math.round(facts.refreshHz)} Hz` : '';
  const activity = recentActivity(facts.activity);
  // Spreading undefined, false or an empty string adds no key, which is how the conditional
  // entries below vanish.
  return {
    Strovia: `${version} (${commit})${shipped ? '' : ', development run'}`,
    System: `${machine.osName} ${facts.kernel} (${facts.architecture})`,
    Processor: `${facts.processor.trim() || 'Unknown'}, ${machine.cpuThreads} threads`,
    Memory: `${memoryGigabytes(machine.totalMemoryBytes)} GB`,
    'Graphics card': [gpu, vendors].filter(Boolean).join(' ') || 'Unknown',
    ...(display && { Display: `${size(display.bounds)} at ${display.scale}×${refresh}` }),
    ...(window && { Window: size(window.bounds) + (window.state === 'maximized' ? ', maximised' : '') }),
    Language: language + (settings.language === 'auto' ? " (the computer's)" : ''),
    Theme: settings.theme,
    Encoder: encoderDetail(settings.encoder, facts.encoders),
    ...(signIn.state === 'signed-in' && signIn.provider && { 'Signed in with': signIn.provider }),
    ...(activity && { 'Recent activity': activity }),
  };
}

const size = ({ width, height }: { width: number; height: number }) => `${width}×${height}`;

/**
 * Names the fastest encoder only once measuring is done. Without a result, "Automatic" says that
 * it was not measured, while an encoder the user picked stands alone.
 */
function encoderDetail(setting: AppSettings['encoder'], encoders: EncoderStatus): string {
  const fastest = encoders.state === 'done' ? bestEncoder(encoders.measurements) : null;
  const measured = fastest && ` (fastest here: ${fastest})`;
  return setting === 'auto' ? `Automatic${measured ?? ', not measured'}` : setting + (measured ?? '');
}

const LONGEST_LINE = 300;

/** The newest lines that there is room for, oldest first. */
function recentActivity(lines: readonly string[]): string {
  const taken: string[] = [];
  let length = 0;
  // Goes from the newest line back, so that the oldest are the ones dropped when room runs out.
  for (const line of lines.toReversed()) {
    const text = line.length > LONGEST_LINE ? `${line.slice(0, LONGEST_LINE - 1)}…` : line;
    // The extra 1 is for the line break. The last line has none, so the joined text stays at least
    // one character below the limit.
    length += text.length + 1;
    // Stops at the first line that doesn't fit instead of trying shorter, older ones, so the log
    // has no gaps.
    if (length > MAX_DETAIL_CHARS) break;
    // Put in front, which restores the order from oldest to newest.
    taken.unshift(text);
  }
  return taken.join('\n');
}
