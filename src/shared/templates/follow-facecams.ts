import type { FacecamAnswer } from '../facecams/answer.ts';
import { answerFacecams } from '../facecams/detected-blocks.ts';
import type { Project } from '../project/document.ts';
import { keptList, patched } from '../project/kept.ts';
import { inUse } from './apply-template.ts';
import { restyle } from './restyle.ts';
import { facecamChoice, type Template } from './template.ts';
import { lookOf, usesFacecam, withPlaces } from './template-look.ts';

/** Puts the other look on when a facecam has come into use, or gone out of it, since the template was applied. */
export function matchTemplateLook(project: Project, templates: readonly Template[], newId: () => string): Project {
  const worn = project.template;
  if (!worn || worn.facecam === 'without' || usesFacecam(project) === worn.withCam) return project;
  const template = templates.find(({ id }) => id === worn.id);
  return template ? restyle(project, template, newId, worn.facecam) : project;
}

/** Lays new facecam blocks out as the project's template says. */
export function camsInTemplateLook(
  project: Project,
  blockIds: readonly string[],
  templates: readonly Template[],
): Project {
  const worn = project.template;
  if (!worn?.withCam || worn.facecam === 'without' || blockIds.length === 0) return project;
  const template = templates.find(({ id }) => id === worn.id);
  if (!template) return project;
  const { layout, band, places } = lookOf(template, true);
  const facecams = project.facecams.map((block) =>
    blockIds.includes(block.id) ? { ...block, layout, band, cams: withPlaces(block.cams, places) } : block,
  );
  return { ...project, facecams };
}

/** Takes in where a video's cams are. A template for clips without facecams wants to know nothing of them. */
export function answerWithTemplate(
  project: Project,
  mediaId: string,
  answer: FacecamAnswer,
  templates: readonly Template[],
  newId: () => string,
): Project {
  const choice = project.template && facecamChoice(project.template);
  if (choice === 'without') return project;
  const known = new Set(project.facecams.map(({ id }) => id));
  const answered = answerFacecams(project, mediaId, answer, newId);
  const facecams = keptList(
    answered.facecams,
    answered.facecams.map((block) => (choice === 'with' && !known.has(block.id) ? inUse(block) : block)),
  );
  const added = facecams.filter((block) => !known.has(block.id) && !block.suggested).map(({ id }) => id);
  return matchTemplateLook(camsInTemplateLook(patched(answered, { facecams }), added, templates), templates, newId);
}
