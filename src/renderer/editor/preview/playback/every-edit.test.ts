import fc from 'fast-check';
import { afterEach, expect, test, vi } from 'vitest';
import type { Project } from '../../../../shared/project/document.ts';
import { projectLength } from '../../../../shared/project/queries.ts';
import { sampleClip, sampleMedia, sampleProject } from '../../../../shared/project/samples.ts';
import { signal } from '../../../stores/store.ts';
import type { EditorState } from '../../controller/editor-state.ts';
import type { EditorStore } from '../../controller/editor-store.ts';
import { mainPicture } from './main-picture.ts';
import { nowShowing } from './now-showing.ts';
import { followPlaying } from './player.ts';
import { PretendVideo, pretendClock } from './pretend-video.ts';
import { joinKey } from './staging.ts';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const SOURCE_SECONDS = 30;

/** Where the playhead is at every frame of the display, from pressing Play until it stops by itself. */
function played(project: Project, rate: number, delay: number): number[] {
  const clock = pretendClock();
  let frames = new Map<number, (at: number) => void>();
  let asked = 0;
  vi.spyOn(performance, 'now').mockImplementation(clock.now);
  vi.stubGlobal('setTimeout', (run: () => void, ms: number) => clock.after(ms, run));
  vi.stubGlobal('requestAnimationFrame', (run: (at: number) => void) => frames.set(++asked, run) && asked);
  vi.stubGlobal('cancelAnimationFrame', (frame: number) => frames.delete(frame));

  let state = { project, time: 0, playing: false, rate } as EditorState;
  const { tell, subscribe } = signal();
  const set = (change: Partial<EditorState>) => {
    state = { ...state, ...change };
    tell();
  };
  const store = { now: () => state, set, subscribe } as EditorStore;
  const showing = nowShowing(store);
  const main = mainPicture(store, showing);
  const video = new PretendVideo(clock, delay, SOURCE_SECONDS);
  main.picture.hold(video as unknown as HTMLVideoElement);
  main.start();
  followPlaying(store, main);
  set({ playing: true });

  const playheads: number[] = [];
  let copies: string[] = [];
  const patience = 60 * (2 * projectLength(project) + 3 * project.video.length);
  while (state.playing && playheads.length < patience) {
    clock.tick();
    video.tick();
    const due = [...frames.values()];
    frames = new Map();
    for (const run of due) run(clock.now());
    const present = showing.now().copies.map(({ join }) => joinKey(join));
    for (const key of copies) if (!present.includes(key)) showing.copyIsReady(key, false);
    for (const key of present) {
      if (!copies.includes(key)) clock.after(delay, () => copies.includes(key) && showing.copyIsReady(key, true));
    }
    copies = present;
    playheads.push(state.time);
  }
  return playheads;
}

const media = [
  sampleMedia({ id: 'one', duration: SOURCE_SECONDS }),
  sampleMedia({ id: 'two', duration: SOURCE_SECONDS }),
  sampleMedia({ id: 'still', kind: 'image', duration: 0 }),
];

const seconds = (min: number, max: number) => fc.double({ min, max, noNaN: true });
const edits = fc
  .array(
    fc.record({
      mediaId: fc.constantFrom('one', 'two', 'still'),
      gap: fc.constantFrom(0, 0, 0, 0.5),
      in: seconds(0, 15),
      duration: seconds(0.1, 4),
      speed: fc.constantFrom(1, 1, 0.5, 2),
      crossfade: fc.option(seconds(0.1, 2)),
    }),
    { minLength: 1, maxLength: 5 },
  )
  .map((clips) => {
    let end = 0;
    const video = clips.map(({ gap, crossfade, ...clip }, index) => {
      const start = end + gap;
      end = start + clip.duration;
      const transition = crossfade && { transition: { look: 'crossfade', duration: crossfade } as const };
      return sampleClip({ ...clip, ...transition, id: `${index}`, start });
    });
    return sampleProject({ media, video });
  });

test('every edit plays to its end and never jumps back, however long files take to open', () => {
  const law = fc.property(edits, fc.constantFrom(1, 1, 2, 4), fc.integer({ min: 5, max: 300 }), (edit, rate, delay) => {
    const playheads = played(edit, rate, delay);
    expect(playheads.at(-1)).toBe(projectLength(edit));
    const jumps = playheads.filter((time, index) => time < (playheads[index - 1] ?? 0) - 0.1);
    expect(jumps).toEqual([]);
  });
  fc.assert(law, { numRuns: 3000 });
});
