import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { CaptionLength } from '../project/caption-rules.ts';
import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { captionAt, sortedClips } from '../project/queries.ts';
import { sampleClip, sampleMedia, sampleProject } from '../project/samples.ts';
import { isWithin, sourceEnd, timelineAt } from '../project/time.ts';
import { insertOnMain, packAfterEdit } from './arrange.ts';
import { captionsFromWords, setCaptionLength } from './caption-track.ts';
import { keepCaptionsApart } from './captions-apart.ts';
import { setClipSpeed } from './clip-speed.ts';
import { deleteClips } from './delete-clips.ts';
import { splitAt } from './split.ts';
import { trimClip } from './trim.ts';
import { trimToPlayhead } from './trim-to-playhead.ts';

let count = 0;
const newId = () => `new${count++}`;

/** Two words a second; the cuts go between them. */
const said = Array.from({ length: 24 }, (_, index) => {
  return { text: `${index}${index % 7 === 6 ? '.' : ''}`, start: index / 2 + 0.1, end: index / 2 + 0.4 };
});
const whole = captionsFromWords(
  sampleProject({ media: [sampleMedia({ duration: 12 })], video: [sampleClip({ duration: 12 })] }),
  said,
  'small.en',
  newId,
);

interface Step {
  edit: keyof typeof edits;
  clip: number;
  word: number;
}
interface Given {
  project: Project;
  clip: Clip;
  word: number;
  magnet: boolean;
}

/** Which words a clip plays: from the first one on, up to the last. */
const playedBy = (clip: Clip) => [Math.round(clip.in * 2), Math.round(sourceEnd(clip) * 2)] as const;
/** A place inside a clip, which leaves both of its sides a word. */
function inside(clip: Clip, word: number): number {
  const [first, last] = playedBy(clip);
  return timelineAt(clip, Math.min(Math.max(word, first + 1), last - 1) / 2);
}
const hasSeveral = (clip: Clip) => playedBy(clip)[1] - playedBy(clip)[0] > 1;

/** One whose halves change places reads as before. */
const hasCaptionOverCut = ({ captions, video }: Project) =>
  captions.some((caption) => !video.some((clip) => isWithin(caption, clip)));

const edits = {
  split: ({ project, clip, word }: Given) => (hasSeveral(clip) ? splitAt(project, inside(clip, word), newId) : project),
  delete: ({ project, clip }: Given) => (project.video.length > 1 ? deleteClips(project, [clip.id]) : project),
  pullStart: ({ project, clip, word, magnet }: Given) =>
    trimClip(project, clip.id, 'start', timelineAt(clip, Math.min(word, playedBy(clip)[1] - 1) / 2), magnet),
  pullEnd: ({ project, clip, word, magnet }: Given) =>
    trimClip(project, clip.id, 'end', timelineAt(clip, Math.max(word, playedBy(clip)[0] + 1) / 2), magnet),
  cutBefore: ({ project, clip, word }: Given) =>
    hasSeveral(clip) ? trimToPlayhead(project, clip.id, 'start', inside(clip, word)) : project,
  cutAfter: ({ project, clip, word }: Given) =>
    hasSeveral(clip) ? trimToPlayhead(project, clip.id, 'end', inside(clip, word)) : project,
  group: ({ project, word }: Given) =>
    setCaptionLength(project, (['word', 'short', 'medium', 'sentence'] as CaptionLength[])[word % 4] ?? 'word', newId),
  // These need the magnet: without it gaps of other lengths than a word's lie between the clips.
  order: ({ project, clip, word, magnet }: Given) =>
    magnet && !hasCaptionOverCut(project) ? insertOnMain(project, [clip.id], word) : project,
  speed: ({ project, clip, word, magnet }: Given) =>
    magnet ? setClipSpeed(project, [clip.id], [0.5, 1, 1.5][word % 3] ?? 1) : project,
};
const rounded = (time: number) => Math.round(time * 1e4) / 1e4;
const wordsIn = (text = '') => text.split(/\s/);

const step = fc.record<Step>({
  edit: fc.constantFrom(...(Object.keys(edits) as (keyof typeof edits)[])),
  clip: fc.nat(5),
  word: fc.nat(24),
});

test('whatever plays has its words once, in turn, where they are said', () => {
  const check = fc.property(fc.array(step, { maxLength: 8 }), fc.boolean(), (steps, magnet) => {
    let project = whole;
    for (const { edit, clip: place, word } of steps) {
      const clips = sortedClips(project);
      const clip = clips[place % clips.length] ?? sampleClip();
      const next = edits[edit]({ project, clip, word, magnet });
      project = keepCaptionsApart(project, magnet ? packAfterEdit(project, next) : next, newId);

      const heard = sortedClips(project).flatMap((each) =>
        said.slice(...playedBy(each)).map(({ text, start }) => ({ text, at: rounded(timelineAt(each, start)) })),
      );
      expect(project.captionWords.map(({ text, start }) => ({ text, at: rounded(start) }))).toEqual(heard);
      expect(project.captions.flatMap(({ text }) => wordsIn(text))).toEqual(heard.map(({ text }) => text));
      const isShown = ({ text, at }: { text: string; at: number }) =>
        wordsIn(captionAt(project, at + 0.05)?.text).includes(text);
      expect(heard.filter((word) => !isShown(word))).toEqual([]);
    }
  });
  // What was left of a caption lay over both clips by then.
  const steps: Step[] = [
    { edit: 'split', clip: 0, word: 0 },
    { edit: 'pullStart', clip: 1, word: 2 },
    { edit: 'group', clip: 0, word: 2 },
    { edit: 'pullStart', clip: 1, word: 0 },
  ];
  fc.assert(check, { numRuns: 300, examples: [[steps, true]] });
});

test('a word through which a cut goes stays one word, wherever that is moved', () => {
  const cut = splitAt(whole, 5.22, newId);
  const [first = '', second = ''] = cut.video.map(({ id }) => id);
  const short = packAfterEdit(cut, trimClip(cut, first, 'start', 5.12, true));
  const pulled = packAfterEdit(short, trimClip(short, second, 'start', -6, true));
  expect(pulled.captionWords.map(({ text }) => text)).toEqual(said.map(({ text }) => text));
});
