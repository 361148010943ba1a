import type { CaptionsAnswer, NoCaptions } from '../../../shared/captions/captions-answer.ts';
import { modelForLanguage } from '../../../shared/captions/speech-models.ts';
import type { Project } from '../../../shared/project/document.ts';
import { projectLength } from '../../../shared/project/queries.ts';
import { isHeardVideo } from '../../../shared/render/sound-layers.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { failureReason } from '../../../shared/words/failure.ts';
import { currentSettings } from '../../core/settings.ts';
import { currentToolsStatus } from '../../tools/tool-downloads.ts';
import { captionsOnCard } from '../models/graphics-card.ts';
import { captionsLanguageNow, modelToUse } from '../models/model-to-use.ts';
import { measuredRate } from '../models/rates.ts';
import { modelIsReady } from '../models/speech-models.ts';
import { BACKGROUND_CAPTIONS_SECONDS, captionsQueue } from './captions-queue.ts';
import { hearProject, type ProgressListener } from './hear-project.ts';
import type { Urgency } from './hearing-queue.ts';
import { captionsKey, preparedCaptions } from './prepared-captions.ts';

/** The answer of work that was refused, dropped or pushed aside. */
const NO_CAPTIONS: NoCaptions = { ok: false, reason: 'failed' };

interface CaptionsRequest {
  readonly urgency: Urgency;
  readonly onProgress?: ProgressListener | undefined;
  /** In place of the one that is set. */
  readonly model?: TranscriptionModel;
}

const isHeard = (project: Project) =>
  project.video.some(({ mediaId }) => isHeardVideo(project.media.find(({ id }) => id === mediaId)));

const isRefused = (urgency: Urgency) =>
  captionsQueue.isClosed() || (urgency === 'background' && !currentSettings().backgroundCaptions);

/** What is said in a project: from an earlier hearing of the same sound, or heard now. */
export async function heardCaptions(project: Project, request: CaptionsRequest): Promise<CaptionsAnswer> {
  const { urgency, onProgress } = request;
  if (isRefused(urgency)) return NO_CAPTIONS;
  if (!isHeard(project)) return { ok: false, reason: 'no-audio' };
  const language = project.captionsLanguage ?? captionsLanguageNow();
  const model = modelForLanguage(request.model ?? (await modelToUse()), language);
  const isPossible = modelIsReady(model) && currentToolsStatus().state === 'ready';
  if (urgency !== 'foreground' && !isPossible) return NO_CAPTIONS;
  const key = await captionsKey(project, model, language);
  const prepared = await preparedCaptions(key);
  if (prepared) return prepared;
  if (isRefused(urgency) || (urgency === 'background' && takesTooLong(project, model))) return NO_CAPTIONS;
  return (await hearProject(key, { project, model, language }, urgency, onProgress)) ?? NO_CAPTIONS;
}

/** With some time to start, and some to spare. */
function takesTooLong(project: Project, model: TranscriptionModel) {
  const rate = measuredRate(model, captionsOnCard()) ?? 1;
  return 10 + projectLength(project) * rate * 1.25 > BACKGROUND_CAPTIONS_SECONDS;
}

/** For somebody who waits. It never fails: the answer tells why there are no captions. */
export async function foregroundCaptions(project: Project, onProgress: ProgressListener): Promise<CaptionsAnswer> {
  try {
    return await heardCaptions(project, { urgency: 'foreground', onProgress });
  } catch (error) {
    console.error('[captions]', error);
    return { ok: false, reason: 'failed', failure: failureReason(error) };
  }
}
