import type { Project } from '../project/document.ts';
import { buildRender } from './render-graph.ts';
import { type LoudnessLevel, loudnessFilter } from './sound-filters.ts';

/** How much more gain is tried, in dB, when the limiter takes some of it away again. */
export const TRIAL_GAINS = [0, 1, 2, 3] as const;

/**
 * The list is the key by which measurements are kept, in both processes: it depends on the sound of the edit and on
 * nothing else. Without anything to hear there is none.
 */
function measureArgs(project: Project, finish: string, outputs: readonly string[]): string[] | undefined {
  const part = { sound: true, finish: (isHeard: boolean) => (isHeard ? finish : undefined) };
  const graph = buildRender(project, {}, part);
  if (!graph) return undefined;
  return [
    ...['-hide_banner', '-nostdin', '-nostats', '-loglevel', 'level+info'],
    ...graph.inputs,
    ...['-filter_complex', graph.filters.join(';')],
    ...outputs.flatMap((label) => ['-map', label, '-f', 'null', '-']),
  ];
}

/** Measures the whole mix, before the master volume. */
export function mixLoudnessArgs(project: Project): string[] | undefined {
  return measureArgs(project, '[amix]ebur128@mix=peak=true:framelog=verbose[mixed]', ['[mixed]']);
}

/** Measures what is left of the loudness behind the limiter, with a little more gain each time. */
export function limiterTrialArgs(project: Project, level: LoudnessLevel): string[] | undefined {
  const trials = TRIAL_GAINS.map((extra, index) => {
    const gain = loudnessFilter({ gainDb: level.gainDb + extra, limited: true }, true);
    return `[l${index}]${gain},ebur128@try${index}=framelog=verbose[t${index}]`;
  });
  const copies = trials.map((_, index) => `[l${index}]`).join('');
  const finish = [`[amix]asplit=${trials.length}${copies}`, ...trials].join(';');
  return measureArgs(
    project,
    finish,
    trials.map((_, index) => `[t${index}]`),
  );
}
