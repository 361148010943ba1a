import { z } from 'zod';
import { SOCIAL_PLATFORMS, type SocialPlatform } from '../../shared/accounts/social-platforms.ts';
import type { CaptionsAnswer } from '../../shared/captions/captions-answer.ts';
import type { SpeechModelStates } from '../../shared/captions/speech-models.ts';
import type { ClipsDocument } from '../../shared/clips/clips-document.ts';
import type { FacecamCheck, FoundPlace } from '../../shared/facecams/answer.ts';
import { type RememberFacecams, RememberFacecamsSchema } from '../../shared/facecams/remember.ts';
import type { FontsDocument } from '../../shared/fonts/user-font.ts';
import { type Project, ProjectSchema } from '../../shared/project/document.ts';
import type { Media } from '../../shared/project/media.ts';
import { TRANSCRIPTION_MODELS, type TranscriptionModel } from '../../shared/settings/choices.ts';
import { request } from '../channel.ts';
import { AllButFalse, Anything, entriesOf, optional, Text, textUpTo } from '../checks.ts';

/** Clips, media files, fonts, captions, facecams, and what is looked up about posts and channels. */

const ClipIds = z.array(Text);

/** A media item whose file is gone. */
const LostMediaSchema = z.object({ id: Text, kind: z.enum(['video', 'audio', 'image']), duration: z.number() });
export type LostMedia = z.infer<typeof LostMediaSchema>;

/** What became of looking for a lost file: those found, itself and others beside it, by media id. */
export type FoundMedia =
  | { readonly status: 'found'; readonly found: Readonly<Record<string, { path: string; name: string }>> }
  /** "different": the chosen file can't be the same one. */
  | { readonly status: 'different' | 'unreadable' | 'cancelled' };

export interface ImportedMedia {
  readonly items: readonly Media[];
  /** By file name. */
  readonly refused: readonly { readonly name: string; readonly why: 'animated-webp' }[];
  /** The names of files that hold no picture and no sound, or are damaged. */
  readonly unread: readonly string[];
}
const noMedia: ImportedMedia = { items: [], refused: [], unread: [] };

export interface AddedFontFiles {
  readonly fonts: FontsDocument;
  /** The names of the files that are no sound fonts. */
  readonly broken: readonly string[];
  /** How many families are new. */
  readonly added: number;
}
export type AddedGoogleFont = { readonly ok: true; readonly fonts: FontsDocument } | { ok: false; message: string };

const Model = z.enum(TRANSCRIPTION_MODELS);

export const mediaRequests = {
  getClips: request<() => ClipsDocument>('clips:get', []),
  openClip: request<(clipId: string) => Project | 'unreadable' | null>('clips:open', [Text], { otherwise: null }),
  importClip: request<(clipId: string) => Media | null>('clips:import', [Text], { otherwise: null }),
  removeClip: request<(clipId: string) => void>('clips:remove', [Text], { otherwise: undefined }),
  restoreClip: request<(clipId: string) => void>('clips:restore', [Text], { otherwise: undefined }),
  setClipNote: request<(clipIds: string[], note: string) => void>(
    'clips:setNote',
    [ClipIds.max(6), z.string().transform((note) => note.slice(0, 200))],
    { otherwise: undefined },
  ),
  applyTemplateToClips: request<(clipIds: string[], templateId: string) => number>(
    'clips:applyTemplate',
    [ClipIds, Text],
    { otherwise: 0 },
  ),
  clipsWithFacecams: request<(clipIds: string[]) => number>('clips:withFacecams', [ClipIds], { otherwise: 0 }),
  projectEdited: request<(projectId: string) => void>('clips:projectEdited', [Text], { otherwise: undefined }),

  importMedia: request<(paths?: string[]) => ImportedMedia>('media:import', [optional(entriesOf(Text))]),
  missingMedia: request<(mediaIds: string[]) => string[]>('media:missing', [z.array(Text).max(1000)], {
    otherwise: [],
  }),
  findMedia: request<(target: LostMedia, others: LostMedia[]) => FoundMedia>(
    'media:find',
    [LostMediaSchema, entriesOf(LostMediaSchema, 1000)],
    { otherwise: { status: 'cancelled' } },
  ),
  pastePicture: request<(bytes: Uint8Array) => ImportedMedia>('media:pastePicture', [z.instanceof(Uint8Array)], {
    otherwise: noMedia,
  }),

  autoCaptions: request<(project: Project, options?: { fromVideo?: boolean }) => CaptionsAnswer>('captions:auto', [
    ProjectSchema,
    z.object({ fromVideo: AllButFalse }).catch({ fromVideo: true }),
  ]),
  modelsStatus: request<() => SpeechModelStates>('models:status', [], { beforeSignIn: true }),
  downloadModel: request<(model: TranscriptionModel) => void>('models:download', [Model], { otherwise: undefined }),
  cancelModelDownload: request<(model: TranscriptionModel) => void>('models:cancel', [Model], {
    beforeSignIn: true,
    otherwise: undefined,
  }),

  detectFacecams: request<(mediaId: string) => FacecamCheck>('facecams:detect', [Text], {
    otherwise: { status: 'failed', reason: null },
  }),
  placeFacecam: request<(mediaId: string, times: number[]) => FoundPlace | null>(
    'facecams:place',
    [Text, z.array(z.unknown()).transform((times) => times.filter(Number.isFinite).slice(0, 5) as number[])],
    { otherwise: null },
  ),
  rememberFacecams: request<(input: RememberFacecams) => void>('facecams:remember', [RememberFacecamsSchema]),

  listFonts: request<() => FontsDocument>('fonts:list', [], { beforeSignIn: true }),
  addFontFiles: request<() => AddedFontFiles>('fonts:addFiles', []),
  addGoogleFont: request<(family: string) => AddedGoogleFont>('fonts:addGoogle', [Text.catch('')]),

  chooseOverlayPicture: request<() => string | null>('overlay:choosePicture', []),
  overlayFromLink: request<(link: string) => unknown>('overlay:fromLink', [textUpTo(2000)], {
    otherwise: { ok: false, problem: 'notALink', site: null },
  }),
  overlayPreviewFrame: request<() => unknown>('overlay:previewFrame', []),
  saveEditorFrame: request<(request: unknown) => void>('overlay:saveEditorFrame', [Anything]),
  prepareEditorCover: request<() => void>('overlay:prepareEditorCover', []),
  coverEditorStage: request<(rect: unknown) => boolean>('overlay:coverEditorStage', [Anything]),
  uncoverEditorStage: request<(mark: unknown) => void>('overlay:uncoverEditorStage', [Anything]),

  searchStreamers: request<(query: string) => unknown[]>('streamers:search', [Text], { otherwise: [] }),
  socialAvatar: request<(platform: SocialPlatform, handle: string) => string | null>(
    'socials:avatar',
    [z.enum(SOCIAL_PLATFORMS), Text],
    { otherwise: null },
  ),
  twitchFollows: request<() => unknown>('twitch:follows', []),
};
