import type { HighlightOffer, HighlightsState, WeeklyHours } from '../../../shared/highlights/highlights-state.ts';
import type { HighlightList } from '../../../shared/highlights/service-answers.ts';
import type { Claim } from '../../../shared/highlights/service-requests.ts';
import type { AiWhy } from '../../../shared/highlights/usage-events.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { DecodeRun } from '../decoding/decode-vod.ts';
import type { VodSegments } from '../decoding/vod-segments.ts';
import type { HighlightsVod } from './highlights-vod.ts';
import type { CaptionsWait, JobCaptions } from './job-captions.ts';
import type { Workshop } from './workshop.ts';

/** A job that was stopped and can go on where it was. */
interface JobHold {
  /** What shows again when it goes on. */
  shown: HighlightsState;
  /** On the clock that never jumps, in ms. */
  readonly since: number;
  /** The list waited for its captions. */
  readonly pausesCaptions: boolean;
  readonly timer: NodeJS.Timeout;
  /** Settles when the hold ends, however that is. */
  readonly over: Promise<void>;
  readonly end: () => void;
}

/** The search for the highlights of one VOD, from the question whether there are any to its captions. */
export interface HighlightsJob {
  readonly shop: Workshop;
  vod: HighlightsVod;
  state: HighlightsState;
  /** When it was last told, in ms. */
  toldAt: number;
  readonly controller: AbortController;
  /** Why it was ended from outside. */
  ended: 'stopped' | 'signed-out' | null;
  /** Settles when nothing of it works any more. */
  running: Promise<void>;
  hold: JobHold | null;
  /** How long it was held before, in ms. */
  heldBefore: number;

  // What the service said.
  hours: WeeklyHours | null;
  /** Lists can be made from viewers' clips. */
  freeLists: boolean;
  paused: boolean;
  /** The list that shows. */
  result: HighlightList | null;
  /** A list that shows while more of the VOD is looked through. */
  covered: HighlightList | null;
  offer: HighlightOffer | null;
  aiWhy: AiWhy | null;
  listed: Claim['listed'] | null;

  // What the user asked.
  asked: boolean;
  /** Only so far, in seconds. */
  upTo: number | null;
  /** They stopped it before, and haven't asked again. */
  readonly stoppedHere: boolean;
  /** They asked where a free list was offered. */
  readonly sawFree: boolean;

  // What was tried already.
  restarted: boolean;
  askedMore: boolean;
  freeTried: boolean;
  againTried: boolean;
  lookedAgain: boolean;
  /** Rounds in a row in which the service took nothing. */
  refusedRounds: number;

  /** The service, or another computer, prepares the VOD. */
  elsewhere: boolean;
  /** Why this computer gave it back. */
  handedBack: unknown;
  /** This computer was told to send. */
  toldToSend: boolean;

  // The work here. Times are in seconds of the stretch.
  /** null: the whole VOD. */
  stretch: { readonly from: number; readonly until: number | null } | null;
  segments: VodSegments | null;
  kept: Pick<DecodeRun, 'keptFolder' | 'keptStart'> | null;
  /** Where its sound ends. */
  soundEnd: number | null;
  runs: number;
  folder: string | null;
  /** What is heard just now. */
  piece: AbortController | null;
  sending: boolean;
  letSleep: (() => void) | null;
  language: SpokenLanguage | null;
  /** When the last piece was heard, in working time. */
  lastLanded: number | null;
  /** Captions' pictures that are still being made here. */
  keptPictures: Promise<unknown>;

  captions: JobCaptions | null;
  captionsWait: CaptionsWait | null;
  readonly stats: JobStats;
}

/** For the log. Times are in ms since 1970. */
interface JobStats {
  readonly startedAt: number;
  /** What the client had sent then. */
  readonly sentBefore: number;
  claimedAt: number | null;
  fetchedBytes: number;
  parts: number;
  words: number;
}

/** The job's own clock, in ms: it stands while the job is held. */
export function workingTime({ hold, heldBefore }: HighlightsJob, now = performance.now()): number {
  return now - heldBefore - (hold ? now - hold.since : 0);
}

/** A second of the VOD as one of the stretch that is worked on. */
export const inStretch = ({ stretch }: HighlightsJob, time: number) => time - (stretch?.from ?? 0);

export const isCurrent = (job: HighlightsJob) => job.shop.jobs.get(job.vod.key) === job;

export const logLine = (job: HighlightsJob, text: string) => console.log(`[highlights] ${job.vod.key}: ${text}`);
