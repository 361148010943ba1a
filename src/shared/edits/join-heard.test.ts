import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { CaptionWord } from '../project/caption.ts';
import type { Project } from '../project/document.ts';
import { sortedClips } from '../project/queries.ts';
import { sampleClip, sampleMedia, sampleProject } from '../project/samples.ts';
import { clipEnd, sourceEnd, timelineAt } from '../project/time.ts';
import { appendClip } from './append-clip.ts';
import { packAfterEdit } from './arrange.ts';
import { captionsFromWords } from './caption-track.ts';
import { setClipSpeed } from './clip-speed.ts';
import { deleteClips } from './delete-clips.ts';
import { withHeardNoted, wordsSinceHeard, wordsThatJoin } from './heard-meanwhile.ts';
import { joinHeard } from './join-heard.ts';
import { soundWithoutCaptions } from './sound-to-hear.ts';
import { splitAt } from './split.ts';
import { trimClip } from './trim.ts';
import { updateCaption } from './typed-captions.ts';

let count = 0;
const newId = () => `new${++count}`;

/** The file says the number of each of its seconds. */
const said = ({ video }: Project): CaptionWord[] =>
  video.flatMap((clip) =>
    Array.from({ length: 300 }, (_, second) => second).flatMap((second) => {
      if (second < clip.in || second + 0.5 > sourceEnd(clip)) return [];
      return [{ text: `${second}`, start: timelineAt(clip, second), end: timelineAt(clip, second + 0.5) }];
    }),
  );

const whole = sampleProject({
  media: [sampleMedia({ duration: 300 })],
  video: [sampleClip({ in: 100, duration: 40 })],
});
function heardOnce(project: Project): Project {
  const since = wordsSinceHeard(said(project), project, project);
  if (since === 'written') throw new Error('Nobody has written any');
  return withHeardNoted(captionsFromWords(project, since.words, 'model', newId, 'en', since.cutAway), since);
}
function heardOut(project: Project): Project {
  const sound = soundWithoutCaptions(project);
  return sound ? joinHeard(project, said(sound), sound, newId) : project;
}
const read = ({ captions }: Project) => captions.flatMap(({ text }) => text.split(/\s+/)).join(' ');

test('captions that were corrected stay so beside those of a clip that was pulled out', () => {
  const heard = heardOnce(whole);
  const corrected = updateCaption(heard, heard.captions.at(-1)?.id ?? '', 'the end');
  const longer = heardOut(trimClip(corrected, 'clip', 'end', 45));
  expect(read(longer)).toMatch(/ 13\d the end 140 141 142 143 144$/);
});

test('a clip that was silent while new captions were made is heard once it has sound', () => {
  const loud = (volume: number) => (project: Project) => ({
    ...project,
    video: project.video.map((clip) => (clip.id === 'other' ? { ...clip, volume } : clip)),
  });
  const both = { ...whole, video: [...whole.video, sampleClip({ id: 'other', in: 200, start: 40, duration: 10 })] };
  const anew = heardOnce(loud(0)(heardOnce(both)));
  expect(soundWithoutCaptions(loud(1)(anew))?.video).toMatchObject([{ in: 185, duration: 40 }]);
});

test('hours of captions, some of them corrected, are joined by those of a second long video before anybody waits', () => {
  const words = Array.from({ length: 20_000 }, (_, at) => ({ text: `${at}.`, start: at / 3, end: at / 3 + 0.3 }));
  const media = [sampleMedia({ duration: 7200 }), sampleMedia({ id: 'second', duration: 7200 })];
  const first = sampleProject({ media, video: [sampleClip({ duration: 7200 })] });
  const heard = captionsFromWords(withHeardNoted(first, wordsThatJoin(words, first, first)), words, 'model', newId);
  const both = appendClip(updateCaption(heard, heard.captions[0]?.id ?? '', 'Corrected'), 'second', newId);
  const began = performance.now();
  expect(joinHeard(both, words, soundWithoutCaptions(both) ?? both, newId).captions).toHaveLength(40_000);
  // It took a minute when each caption was held against all others.
  expect(performance.now() - began).toBeLessThan(4000);
});

test('what a clip plays behind the end of its file is not asked for again and again', () => {
  const heard = heardOnce({ ...whole, media: [sampleMedia({ duration: 141 })] });
  const longer = { ...heard, video: heard.video.map((clip) => ({ ...clip, duration: 45 })) };
  expect(soundWithoutCaptions(heardOut(longer))).toBeNull();
});

test('whatever brings sound to the timeline, all that plays has its words, once', () => {
  const place = fc.double({ min: 0, max: 1, noNaN: true });
  const kind = fc.constantFrom('start', 'end', 'split', 'delete', 'add', 'faster');
  const step = fc.record({ kind, which: place, where: place });
  const law = fc.property(fc.array(step, { minLength: 1, maxLength: 6 }), (steps) => {
    let project = heardOnce(whole);
    for (const { kind, which, where } of steps) {
      const clip = project.video[Math.floor(which * project.video.length * 0.99)];
      if (!clip) break;
      const by = Math.round(where * 40 - 20);
      const edit = {
        start: () => trimClip(project, clip.id, 'start', Math.min(clip.start + by, clipEnd(clip) - 1), true),
        end: () => trimClip(project, clip.id, 'end', Math.max(clipEnd(clip) + by, clip.start + 1), true),
        split: () => splitAt(project, clip.start + Math.round(where * clip.duration), newId),
        delete: () => (project.video.length > 1 ? deleteClips(project, [clip.id]) : project),
        add: () => appendClip(project, clip.mediaId, newId),
        faster: () => setClipSpeed(project, [clip.id], where < 0.5 ? 1 : 2),
      }[kind];
      project = heardOut(packAfterEdit(project, edit()));
      expect(soundWithoutCaptions(project)).toBeNull();
      const words = project.captionWords.map(({ text, start }) => [text, Math.round(start * 10)]);
      const expected = sortedClips(project).flatMap((each) =>
        said({ ...project, video: [each] }).map(({ text, start }) => [text, Math.round(start * 10)]),
      );
      expect(words).toEqual(expected);
    }
  });
  fc.assert(law, { numRuns: 60 });
});
