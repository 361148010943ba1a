import { randomUUID } from 'node:crypto';
import { appendClip } from '../../shared/edits/append-clip.ts';
import { setCaptions } from '../../shared/edits/caption-track.ts';
import { addFacecamOver } from '../../shared/facecams/blocks.ts';
import { addMedia } from '../../shared/project/add-media.ts';
import type { Project } from '../../shared/project/document.ts';
import { emptyProject } from '../../shared/project/empty-project.ts';
import type { Cam } from '../../shared/project/facecam.ts';
import { templateMessages } from '../../shared/templates/template-messages.ts';
import { translate } from '../core/translate.ts';
import { mediaItemsOf } from '../media/import-media.ts';
import { SAMPLE_CAPTIONS, SAMPLE_WORDS } from './sample-words.ts';
import { ensureTemplateSample } from './template-sample.ts';

/** Where the streamer's camera is in the sample video. */
const SAMPLE_CAM_BOX: Cam['box'] = [0, 0.3204, 0.2931, 0.7707];
/** As if this speech model had heard them. */
const SAMPLE_CAPTION_MODEL = 'large-v3-turbo';

/** An unsaved project of the sample video, with its cam and its captions; null when no video could be had. */
export async function templateSampleProject(): Promise<Project | null> {
  const sample = await ensureTemplateSample();
  const items = sample ? await mediaItemsOf([sample.file]) : [];
  const [media] = items;
  if (!sample || !media) return null;
  const empty = addMedia(emptyProject(randomUUID(), translate(templateMessages.newTemplate)), items);
  const project = appendClip(empty, media.id, randomUUID);
  const [clip] = project.video;
  if (!sample.real || !clip) return project;
  const withCam = addFacecamOver(project, clip.id, SAMPLE_CAM_BOX, randomUUID());
  const captioned = setCaptions(withCam, SAMPLE_CAPTIONS, SAMPLE_CAPTION_MODEL, randomUUID);
  return { ...captioned, captionWords: [...SAMPLE_WORDS] };
}
