import type { CaptionsAnswer, HeardCaptions, NoCaptions } from '../../../shared/captions/captions-answer.ts';
import { modelForLanguage } from '../../../shared/captions/speech-models.ts';
import type { Project } from '../../../shared/project/document.ts';
import { projectLength } from '../../../shared/project/queries.ts';
import { isHeardVideo } from '../../../shared/render/sound-layers.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { failureReason } from '../../../shared/words/failure.ts';
import { currentSettings } from '../../core/settings.ts';
import { translate } from '../../core/translate.ts';
import { currentToolsStatus } from '../../tools/tool-downloads.ts';
import { captionProgressMessages } from '../caption-progress-messages.ts';
import { rateHere } from '../models/hearing-speed.ts';
import { captionsLanguageNow, modelToUse } from '../models/model-to-use.ts';
import { downloadModel, modelIsReady } from '../models/speech-models.ts';
import { type YoutubeWords, youtubeClips } from '../youtube/project-words.ts';
import { projectYoutubeWords } from '../youtube/youtube-captions.ts';
import { BACKGROUND_CAPTIONS_SECONDS, captionsQueue } from './captions-queue.ts';
import { hearProject, type Waiting } from './hear-project.ts';
import type { Urgency } from './hearing-queue.ts';
import { captionsKey, preparedCaptions } from './prepared-captions.ts';

/** The answer of work that was refused, dropped or pushed aside. */
const NO_CAPTIONS: NoCaptions = { ok: false, reason: 'failed' };

interface CaptionsRequest {
  readonly urgency: Urgency;
  /** Who waits for captions in the foreground. */
  readonly waits?: Waiting;
  /** In place of the one that is set. */
  readonly model?: TranscriptionModel;
}

const isHeard = (project: Project) =>
  project.video.some(({ mediaId }) => isHeardVideo(project.media.find(({ id }) => id === mediaId)));

const captionsLanguageOf = ({ captionsLanguage }: Project) => captionsLanguage ?? captionsLanguageNow();

const isRefused = (urgency: Urgency) =>
  captionsQueue.isClosed() || (urgency === 'background' && !currentSettings().backgroundCaptions);

/** What is said in a project: from an earlier hearing of the same sound, or heard now. */
async function heardCaptions(project: Project, request: CaptionsRequest): Promise<CaptionsAnswer> {
  const { urgency, waits } = request;
  if (isRefused(urgency)) return NO_CAPTIONS;
  if (!isHeard(project)) return { ok: false, reason: 'no-audio' };
  const language = captionsLanguageOf(project);
  const model = modelForLanguage(request.model ?? (await modelToUse(language)), language);
  const isPossible = modelIsReady(model) && currentToolsStatus().state === 'ready';
  if (urgency !== 'foreground' && !isPossible) return NO_CAPTIONS;
  const key = await captionsKey(project, model, language);
  const prepared = await preparedCaptions(key);
  if (prepared) return prepared;
  if (isRefused(urgency) || (urgency === 'background' && (await takesTooLong(project, model)))) return NO_CAPTIONS;
  return (await hearProject(key, { project, model, language }, urgency, waits)) ?? NO_CAPTIONS;
}

/** With some time to start, and some to spare. */
async function takesTooLong(project: Project, model: TranscriptionModel): Promise<boolean> {
  const rate = (await rateHere(model)) ?? 1;
  return 10 + projectLength(project) * rate * 1.25 > BACKGROUND_CAPTIONS_SECONDS;
}

/** What is said in a project: by the captions that its videos have on YouTube, else heard. */
export async function projectCaptions(project: Project, request: CaptionsRequest): Promise<CaptionsAnswer> {
  if (isRefused(request.urgency)) return NO_CAPTIONS;
  const isEnglish = captionsLanguageOf(project) === 'en';
  if (!isEnglish || !isHeard(project) || !youtubeClips(project)) return heardCaptions(project, request);
  const label = translate(captionProgressMessages.fromYoutube);
  request.waits?.onProgress({ stage: 'audio', percent: 2, label, indeterminate: true });
  const found = await projectYoutubeWords(project, null);
  if (!found) return heardCaptions(project, request);
  return found === 'hear' ? captionsTimedByEar(project, request) : fromYoutube(found);
}

const fromYoutube = ({ words, model }: YoutubeWords): HeardCaptions => ({ ok: true, words, model, language: 'en' });

/** Subtitles are timed by the line: where in it a word is said, a small model hears well enough. */
async function captionsTimedByEar(project: Project, request: CaptionsRequest): Promise<CaptionsAnswer> {
  const hasSmall = modelIsReady('tiny.en');
  if (!hasSmall) downloadModel('tiny.en');
  const quick = hasSmall || request.urgency === 'foreground' ? 'tiny.en' : undefined;
  const usual = await modelToUse(captionsLanguageOf(project));
  const answer = await heardCaptions(project, { ...request, ...(quick && { model: quick }) });
  if (!answer.ok) {
    const canTryUsual = answer.reason === 'model' && quick !== undefined && quick !== usual;
    return canTryUsual ? heardCaptions(project, request) : answer;
  }
  const found = await projectYoutubeWords(project, answer.words);
  if (found && found !== 'hear') return fromYoutube(found);
  return quick && quick !== usual ? heardCaptions(project, request) : answer;
}

/** For somebody who waits. It never fails: the answer tells why there are no captions. */
export async function foregroundCaptions(
  project: Project,
  waits: Waiting,
  fromVideo: boolean,
): Promise<CaptionsAnswer> {
  const request = { urgency: 'foreground', waits } as const;
  try {
    return await (fromVideo ? projectCaptions : heardCaptions)(project, request);
  } catch (error) {
    console.error('[captions]', error);
    return { ok: false, reason: 'failed', failure: failureReason(error) };
  }
}
