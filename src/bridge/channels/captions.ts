/*
 * Declares the calls for making captions, fetching the speech models and keeping caption styles,
 * with the events for progress and model states. A page may give `autoCaptions` an id of its own
 * and later pass that same id to `leaveCaptions`. Cancelling a model download is marked
 * `beforeSignIn`, while starting one isn't.
 */
import { z } from 'zod';
import type { CaptionProgress } from '../../shared/captions/caption-progress.ts';
import type { CaptionsAnswer } from '../../shared/captions/captions-answer.ts';
import type { SpeechModelStates } from '../../shared/captions/speech-models.ts';
import type { CaptionStylesDocument } from '../../shared/looks/caption-look.ts';
import { type Project, ProjectSchema } from '../../shared/project/document.ts';
import { type ProjectSettings, SettingsSchema } from '../../shared/project/settings.ts';
import { TRANSCRIPTION_MODELS, type TranscriptionModel } from '../../shared/settings/choices.ts';
import { event, request } from '../channel.ts';
import { AllButFalse } from '../checks.ts';

/**
 * Built from the shared list, so a model added there is accepted here too.
 */
const Model = z.enum(TRANSCRIPTION_MODELS);

/**
 * Trimming comes before the length checks: a name of spaces alone becomes empty and is refused,
 * and 80 letters with a space at either end still fit.
 */
const StyleName = z.string().trim().min(1).max(80);
/**
 * `exactOptional` lets a key be absent but refuses one that is present as `undefined`. Both keys
 * may be absent as far as the object goes, so the `refine` is what turns `{}` away; `{ name:
 * 'Bold' }` passes.
 */
const StyleChanges = z
  .object({ name: StyleName.exactOptional(), settings: SettingsSchema.exactOptional() })
  .refine(({ name, settings }) => name !== undefined || settings !== undefined, 'nothing to change');

/**
 * The `catch` on the options of `autoCaptions` covers omitted and malformed ones alike: with `{
 * id: 5 }` the whole object is replaced by `{ fromVideo: true }`, so the id is gone too.
 */
export const captionRequests = {
  /** The id is for telling its progress from that of others, and for leaving it. */
  autoCaptions: request<(project: Project, options?: { fromVideo?: boolean; id?: string }) => CaptionsAnswer>(
    'captions:auto',
    [ProjectSchema, z.object({ fromVideo: AllButFalse, id: z.string().exactOptional() }).catch({ fromVideo: true })],
  ),
  /** Nobody waits for these captions any more: others go first. */
  leaveCaptions: request<(id: string) => void>('captions:leave', [z.string()], { otherwise: undefined }),

  modelsStatus: request<() => SpeechModelStates>('models:status', [], { beforeSignIn: true }),
  downloadModel: request<(model: TranscriptionModel) => void>('models:download', [Model], { otherwise: undefined }),
  cancelModelDownload: request<(model: TranscriptionModel) => void>('models:cancel', [Model], {
    beforeSignIn: true,
    otherwise: undefined,
  }),
};

/**
 * Each of these answers the whole styles document, so a caller can replace its copy instead of
 * merging a change into it.
 */
export const captionStyleRequests = {
  listCaptionStyles: request<() => CaptionStylesDocument>('captionstyles:list', [], { beforeSignIn: true }),
  saveCaptionStyle: request<(name: string, settings: ProjectSettings) => CaptionStylesDocument>('captionstyles:save', [
    StyleName,
    SettingsSchema,
  ]),
  updateCaptionStyle: request<
    (id: string, input: { name?: string; settings?: ProjectSettings }) => CaptionStylesDocument
  >('captionstyles:update', [z.guid(), StyleChanges]),
  deleteCaptionStyle: request<(id: string) => CaptionStylesDocument>('captionstyles:delete', [z.guid()]),
};

export const captionEvents = {
  /** To the page that asked for the captions. */
  captionsProgress: event<CaptionProgress & { readonly id: string }>()('captions:progress', 'onCaptionProgress'),
  modelsChanged: event<SpeechModelStates>()('models:changed', 'onModels'),
};
