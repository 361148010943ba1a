import type { Project } from '../project/document.ts';
import { decimal } from './numbers.ts';
import { QUIET } from './render-args.ts';
import { type Graph, inputArgs } from './render-plan.ts';
import { soundSegments } from './segments.ts';
import { AUDIO_FORMAT, CLIP_SOUND, COUNTED, SAMPLE_RATE, speedAudio } from './sound-filters.ts';
import { soundInput } from './sound-input.ts';
import { isHeardVideo } from './sound-layers.ts';

/** The most that speech recognition hears of what came before the first clip, in seconds. */
const LEAD_IN_SECONDS = 2;

const WAVE = ['-c:a', 'pcm_s16le'];

/** The main track's own sound for speech recognition: mono, 16 kHz, without music, transitions or loudness. */
export function transcriptionAudioArgs(
  project: Project,
  output: string,
  codec: readonly string[] = WAVE,
  leadIn = 0,
): string[] | undefined {
  const segments = soundSegments(project);
  if (segments.length === 0) return undefined;
  const graph: Graph = { inputs: [], clocks: [], filters: [] };
  for (const [index, segment] of segments.entries()) {
    const lead = index === 0 ? leadIn : 0;
    const duration = decimal(segment.duration + lead, 3);
    if (segment.kind === 'gap' || !isHeardVideo(segment.media)) {
      graph.filters.push(`anullsrc=r=${SAMPLE_RATE}:cl=stereo,atrim=duration=${duration},${AUDIO_FORMAT}[a${index}]`);
      continue;
    }
    const { clip, media } = segment;
    const input = soundInput(graph, media, clip.in - lead * clip.speed, (segment.duration + lead) * clip.speed);
    const filters = [
      CLIP_SOUND,
      ...speedAudio(clip),
      AUDIO_FORMAT,
      `volume=${decimal(clip.volume, 3)}`,
      'apad',
      `atrim=duration=${duration}`,
      COUNTED,
    ];
    graph.filters.push(`[${input}:a]${filters.join(',')}[a${index}]`);
  }
  const joined = segments.map((_, index) => `[a${index}]`).join('');
  graph.filters.push(`${joined}concat=n=${segments.length}:v=0:a=1[aout]`);
  return [
    ...QUIET,
    ...inputArgs(graph),
    ...['-filter_complex', graph.filters.join(';'), '-map', '[aout]', '-ac', '1', '-ar', '16000'],
    ...codec,
    output,
  ];
}

/** How much of what came before the first clip is there to be heard. */
export function transcriptionLeadIn(project: Project): number {
  const [first] = soundSegments(project);
  if (first?.kind !== 'clip' || !isHeardVideo(first.media)) return 0;
  return Math.min(LEAD_IN_SECONDS, first.clip.in / first.clip.speed);
}

export function whisperAudioArgs(project: Project, output: string): string[] | undefined {
  return transcriptionAudioArgs(project, output, WAVE, transcriptionLeadIn(project));
}
