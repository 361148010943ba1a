import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { LaneItem, Project } from '../project/document.ts';
import { ProjectSchema } from '../project/document.ts';
import { laneItems, sortedClips } from '../project/queries.ts';
import {
  sampleAudio,
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleOverlay,
  sampleProject,
  sampleShape,
  sampleText,
} from '../project/samples.ts';
import { clipEnd, EPS, overlaps } from '../project/time.ts';
import { matchTemplateLook } from '../templates/follow-facecams.ts';
import { sampleCamLook, sampleImage, sampleItem, sampleTemplate } from '../templates/samples.ts';
import { lensHistory, shownOf, unlensHistory } from '../versions/version-lens.ts';
import { lookKey } from '../versions/version-of.ts';
import { insertOnMain, packAfterEdit } from './arrange.ts';
import { keepCaptionsApart } from './captions-apart.ts';
import { setClipSpeed } from './clip-speed.ts';
import { deleteClips } from './delete-clips.ts';
import { dropMedia } from './drop-media.ts';
import { duplicateSelection } from './duplicate.ts';
import { startHistory, undo, withEdit } from './history.ts';
import { liftToLayer, lowerToMain } from './lift-clip.ts';
import { closeMainTrack, openMainTrack } from './main-track.ts';
import { moveClip, moveItems, moveToRow } from './move-items.ts';
import { pasteItems } from './paste.ts';
import { splitAllAt, splitAt } from './split.ts';
import { trimClip } from './trim.ts';
import { trimToPlayhead } from './trim-to-playhead.ts';

const opened = sampleProject({
  media: [
    sampleMedia({ duration: 30 }),
    sampleMedia({ id: 'still', path: '/still', kind: 'image', duration: 0, hasAudio: false }),
    sampleMedia({ id: 'song', path: '/song', kind: 'audio', duration: 7 }),
  ],
  video: [
    sampleClip({ id: 'a', in: 2, duration: 4 }),
    sampleClip({ id: 'b', start: 4, duration: 6, speed: 1.5, transition: { look: 'slide', duration: 0.3 } }),
    sampleClip({ id: 'c', mediaId: 'still', start: 10, duration: 3 }),
  ],
  overlays: [sampleOverlay({ id: 'picture', mediaId: 'still', start: 1 }), sampleOverlay({ id: 'layer', in: 3 })],
  texts: [sampleText({ id: 'title', duration: 4, followClipId: 'a' }), sampleText({ start: 6, track: 0 })],
  shapes: [sampleShape({ start: 2 })],
  captions: [1, 4.5, 9].map((start) => ({ id: `caption${start}`, start, duration: 2, text: 'some words here' })),
  music: [sampleAudio({ mediaId: 'song', start: 3 })],
  facecams: [sampleFacecam({ duration: 13 })],
});

interface Given {
  project: Project;
  /** The item that the edit is about, and another. */
  entry: LaneItem;
  other: LaneItem;
  time: number;
  amount: number;
  magnet: boolean;
  newId: () => string;
}

/** Edits that keep every item, but for captions and facecam blocks whose footage they take away. */
const keeping: Record<string, (given: Given) => Project> = {
  drop: ({ project, entry, time, magnet, newId }) => {
    const media = project.media[Math.floor(time) % project.media.length];
    return dropMedia(project, media?.id ?? '', time, entry.lane, newId, magnet);
  },
  split: ({ project, time, newId }) => splitAt(project, time, newId),
  splitAll: ({ project, time, newId }) => splitAllAt(project, time, newId),
  trimStart: ({ project, entry, time, magnet }) => trimClip(project, entry.item.id, 'start', time, magnet),
  trimEnd: ({ project, entry, time, magnet }) => trimClip(project, entry.item.id, 'end', time, magnet),
  trimBefore: ({ project, entry, amount }) =>
    trimToPlayhead(project, entry.item.id, 'start', entry.item.start + entry.item.duration * amount),
  trimAfter: ({ project, entry, amount }) =>
    trimToPlayhead(project, entry.item.id, 'end', entry.item.start + entry.item.duration * amount),
  move: ({ project, entry, time }) => moveClip(project, entry.item.id, time),
  moveRow: ({ project, entry, time, amount }) => moveToRow(project, entry.item.id, time, amount * 3),
  moveGroup: ({ project, entry, other, time, magnet }) =>
    moveItems(project, [entry.item.id, other.item.id], time - entry.item.start, magnet),
  order: ({ project, entry, time }) => insertOnMain(project, [entry.item.id], time),
  speed: ({ project, entry, amount }) => setClipSpeed(project, [entry.item.id], amount * 4),
  open: ({ project, time, amount }) => openMainTrack(project, time, amount),
  close: ({ project, entry }) => {
    const clips = sortedClips(project);
    const next = clips[clips.findIndex(({ id }) => id === entry.item.id) + 1];
    return entry.lane === 'video' && next ? closeMainTrack(project, clipEnd(entry.item), next.start) : project;
  },
  duplicate: ({ project, entry, other, newId }) => duplicateSelection(project, [entry.item.id, other.item.id], newId),
  paste: ({ project, entry, other, time, newId }) =>
    pasteItems(project, entry === other ? [entry] : [entry, other], time, newId).project,
  lower: ({ project, entry, time, magnet }) => lowerToMain(project, entry.item.id, time, magnet),
};
/** Edits that take a clip off the main track, with what belongs to it. */
const removing: typeof keeping = {
  delete: ({ project, entry, other }) => deleteClips(project, [entry.item.id, other.item.id]),
  lift: ({ project, entry, time, amount }) => liftToLayer(project, entry.item.id, time, amount * 3),
};

interface Step {
  name: string;
  /** Which items the edit is about, counted through all there are. */
  pick: number;
  other: number;
  time: number;
  amount: number;
}
const steps = fc.array(
  fc.record<Step>({
    name: fc.constantFrom(...Object.keys(keeping), ...Object.keys(removing)),
    pick: fc.nat(),
    other: fc.nat(),
    time: fc.double({ min: -1, max: 25, noNaN: true }),
    amount: fc.double({ min: 0.01, max: 1, noNaN: true }),
  }),
  { maxLength: 12 },
);

/** The ids of the main-track clips that do not begin where the one before ends, or at all where it still plays. */
function misplaced(project: Project, magnet: boolean): string[] {
  let end = 0;
  const wrong: string[] = [];
  for (const clip of sortedClips(project)) {
    if (clip.start < end - EPS || (magnet && clip.start > end + EPS)) wrong.push(clip.id);
    end = clipEnd(clip);
  }
  return wrong;
}

/** The project after one step, and the items that it was about; nothing when there are no items left. */
function edited(project: Project, { name, pick, other, time, amount }: Step, magnet: boolean, newId: () => string) {
  const all = laneItems(project);
  const entry = all[pick % all.length];
  const second = all[other % all.length];
  const edit = keeping[name] ?? removing[name];
  if (!entry || !second || !edit) return undefined;
  const next = edit({ project, entry, other: second, time, amount, magnet, newId });
  const packed = magnet ? packAfterEdit(project, next) : next;
  return { next: keepCaptionsApart(project, packed, newId), about: [entry.item.id, second.item.id] };
}

function ids(): () => string {
  let count = 0;
  return () => `new${++count}`;
}

test('no sequence of edits overlaps clips or captions, makes a project unreadable or loses more than it should', () => {
  const check = fc.property(fc.boolean(), steps, (magnet, sequence) => {
    const newId = ids();
    let history = startHistory(opened);
    for (const step of sequence) {
      const project = history.present;
      const { next, about } = edited(project, step, magnet, newId) ?? { next: project, about: [] };
      expect(misplaced(next, magnet)).toEqual([]);
      expect(
        next.captions.filter((one) => next.captions.some((other) => one !== other && overlaps(one, other))),
      ).toEqual([]);
      expect(ProjectSchema.safeParse(next).error).toBeUndefined();

      const kept = new Set(laneItems(next).map(({ item }) => item.id));
      const removed = step.name in removing ? about : [];
      const lost = laneItems(project).filter(({ lane, item }) => {
        if (kept.has(item.id) || removed.includes(item.id) || lane === 'captions' || lane === 'facecams') return false;
        return !(lane === 'texts' && removed.includes(item.followClipId ?? ''));
      });
      expect(lost).toEqual([]);

      history = withEdit(history, next);
      if (next !== project) expect(undo(history).present).toBe(project);
    }
  });
  fc.assert(check, { numRuns: 1000 });
});

const template = sampleTemplate({
  texts: [sampleItem(sampleText({ text: 'Plain' }))],
  withCam: sampleCamLook({ texts: [sampleItem(sampleText({ text: 'With cam' }))], images: [sampleImage()], band: 50 }),
});

/** Where everything stands, but for the captions, which are grouped anew. */
function places(project: Project, withTemplate: boolean) {
  const round = (time: number) => Math.round(time * 1e4) / 1e4;
  return laneItems(project)
    .filter(({ lane }) => lane !== 'captions')
    .filter(({ item }) => withTemplate || !('fromTemplate' in item && item.fromTemplate))
    .map(({ lane, item }) => `${lane} ${item.id} ${round(item.start)} ${round(item.duration)}`)
    .sort();
}

test('an edit made while another look is shown is there when the look is shown again', () => {
  const check = fc.property(fc.boolean(), steps, (magnet, sequence) => {
    const newId = ids();
    let history = startHistory(opened);
    for (const step of sequence) {
      const seen = lensHistory(history, template);
      const made = edited(seen.present, step, magnet, newId);
      if (!made?.next.video.length) return;
      const next = matchTemplateLook(made.next, [template], newId);
      const worn = lookKey(history.present, template);
      history = unlensHistory(history, seen, withEdit(seen, next), template, newId);
      expect(ProjectSchema.safeParse(history.present).error).toBeUndefined();
      // With the first or last facecam goes the look, unless something was changed in it.
      const isSameLook = lookKey(history.present, template) === worn;
      expect(places(shownOf(history.present, template), isSameLook)).toEqual(places(next, isSameLook));
    }
  });
  fc.assert(check, { numRuns: 300 });
});
