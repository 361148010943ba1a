import type { Project } from '../../../../shared/project/document.ts';
import { mixLoudnessArgs } from '../../../../shared/render/loudness-args.ts';
import type { LoudnessLevel } from '../../../../shared/render/sound-filters.ts';
import type { FailureReason } from '../../../../shared/words/failure.ts';

/** The mix must stay as it is for so long before its loudness is asked for. */
const SETTLE_MS = 400;

export interface Loudness {
  state: 'off' | 'measuring' | 'ready' | 'failed';
  /** What the mix is played with; an older one holds while a new one is measured. */
  level: LoudnessLevel | null;
  /** Why the measuring failed, where that is known. */
  reason: FailureReason | null;
}
export const NO_LOUDNESS: Loudness = { state: 'off', level: null, reason: null };

type Answer = { status: 'measured'; level: LoudnessLevel | null } | { status: 'failed'; reason: FailureReason | null };

/** Measures how loud the project's mix is whenever that has changed, one measurement at a time. */
export function followLoudness(measure: (project: Project) => Promise<Answer>, onChange: (loudness: Loudness) => void) {
  let project: Project | undefined;
  let key: string | undefined;
  let answer: (Answer & { key: string }) | undefined;
  let last: { projectId: string; level: LoudnessLevel | null } | undefined;
  let isMeasuring = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function ask() {
    if (!project || key === undefined) return;
    const [asked, askedKey] = [project, key];
    isMeasuring = true;
    const heard = await measure(asked).catch((): Answer => ({ status: 'failed', reason: null }));
    isMeasuring = false;
    answer = { ...heard, key: askedKey };
    if (heard.status === 'measured') last = { projectId: asked.id, level: heard.level };
    // Nobody may be there any more to hear of it.
    if (key !== undefined) tell();
  }

  function tell() {
    clearTimeout(timer);
    if (key !== undefined && !isMeasuring && answer?.key !== key) timer = setTimeout(ask, SETTLE_MS);
    onChange(loudnessNow());
  }

  function loudnessNow(): Loudness {
    if (key === undefined) return NO_LOUDNESS;
    const own = answer?.key === key ? answer : undefined;
    if (own?.status === 'measured') return { state: 'ready', level: own.level, reason: null };
    const level = last && last.projectId === project?.id ? last.level : null;
    return own ? { state: 'failed', level, reason: own.reason } : { state: 'measuring', level, reason: null };
  }

  return {
    /** Undefined turns it off. */
    follow: (next: Project | undefined) => {
      if (next === project) return;
      project = next;
      key = next && mixLoudnessArgs(next)?.join('\n');
      tell();
    },
    tryAgain: () => {
      answer = undefined;
      tell();
    },
    stop: () => {
      key = undefined;
      clearTimeout(timer);
    },
  };
}
