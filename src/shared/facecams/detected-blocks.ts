import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { type Cam, FACECAM_BAND, type FacecamBlock } from '../project/facecam.ts';
import { MIN_CLIP, overlaps, sourceEnd, timelineAt } from '../project/time.ts';
import type { FacecamAnswer } from './answer.ts';
import { plainCam } from './blocks.ts';

/** A stretch of a file and the cams to show for it. */
interface CamStretch {
  start: number;
  end: number;
  cams: Cam[];
  found: Cam[];
}
type Look = Pick<FacecamBlock, 'layout' | 'band' | 'suggested'>;

/** Gaps up to this many seconds, between stretches and to the clip's edges, are no change of cam. */
const EDGE_SNAP = 2;

/** The blocks that an answer asks for: cams the user chose before apply at once, all others are proposals. */
function blocksFor(answer: FacecamAnswer): Look & { stretches: CamStretch[] } {
  const look = { layout: 'split', band: FACECAM_BAND.default } as const;
  const found = answer.found.map(plainCam);
  const { remembered, guess } = answer;
  if (remembered) {
    const stretches = remembered.stretches.map(([start, end]) => ({ start, end, cams: remembered.cams, found }));
    return { ...look, suggested: false, stretches };
  }
  if (answer.stretches.length > 0) {
    const stretches = answer.stretches.map(({ start, end, cams }) => {
      const seen = cams.map(plainCam);
      return { start, end, cams: seen.slice(0, 1), found: seen };
    });
    return { ...look, suggested: true, stretches };
  }
  const guessed = guess && !answer.fullframe ? [{ start: 0, end: Infinity, cams: [plainCam(guess)], found }] : [];
  return { ...look, suggested: true, stretches: guessed };
}

/** Adds blocks over every clip of the file, wherever none is yet, and marks the file as checked. */
function addFacecamStretches(
  project: Project,
  mediaId: string,
  stretches: readonly CamStretch[],
  look: Look,
  newId: () => string,
): Project {
  const facecams = [...project.facecams];
  for (const clip of project.video.filter((clip) => clip.mediaId === mediaId)) {
    for (const part of partsOf(clip, stretches)) {
      const start = timelineAt(clip, part.start);
      const span = { start, duration: timelineAt(clip, part.end) - start };
      if (facecams.some((block) => overlaps(block, span))) continue;
      const found = part.found.length > 0 ? part.found : part.cams;
      const { layout, band, suggested } = look;
      facecams.push({ id: newId(), ...span, cams: part.cams, found, layout, band, suggested });
    }
  }
  const isChecked = project.facecamsChecked.includes(mediaId);
  if (isChecked && facecams.length === project.facecams.length) return project;
  const facecamsChecked = isChecked ? project.facecamsChecked : [...project.facecamsChecked, mediaId];
  return { ...project, facecams, facecamsChecked };
}

export function applyFacecams(project: Project, mediaId: string, answer: FacecamAnswer, newId: () => string): Project {
  const { stretches, ...look } = blocksFor(answer);
  const added = addFacecamStretches(project, mediaId, stretches, look, newId);
  return added.streamerId || !answer.streamerId ? added : { ...added, streamerId: answer.streamerId };
}

/** Applies a file's answer once, so that blocks the user removed do not come back. */
export function answerFacecams(project: Project, mediaId: string, answer: FacecamAnswer, newId: () => string): Project {
  return project.facecamsChecked.includes(mediaId) ? project : applyFacecams(project, mediaId, answer, newId);
}

/** The stretches that the clip plays, with small gaps closed. */
function partsOf(clip: Clip, stretches: readonly CamStretch[]): CamStretch[] {
  const from = clip.in;
  const to = sourceEnd(clip);
  const parts: CamStretch[] = [];
  for (const stretch of stretches.toSorted((a, b) => a.start - b.start)) {
    const start = Math.max(from, stretch.start);
    const end = Math.min(to, stretch.end);
    if (stretch.cams.length === 0 || end - start < MIN_CLIP) continue;
    const last = parts.at(-1);
    if (last && start - last.end <= EDGE_SNAP && haveSameBoxes(last.cams, stretch.cams)) last.end = end;
    else parts.push({ ...stretch, start, end });
  }
  const first = parts[0];
  if (first && first.start - from <= EDGE_SNAP) first.start = from;
  const last = parts.at(-1);
  if (last && to - last.end <= EDGE_SNAP) last.end = to;
  return parts;
}

function haveSameBoxes(some: readonly Cam[], others: readonly Cam[]): boolean {
  return JSON.stringify(some.map(plainCam)) === JSON.stringify(others.map(plainCam));
}
