import { z } from 'zod';
import type { CaptionStylesDocument } from '../../shared/looks/caption-look.ts';
import { type PresenceScene, PresenceSceneSchema } from '../../shared/presence/presence-scene.ts';
import { type ProjectSettings, SettingsSchema } from '../../shared/project/settings.ts';
import { type FacecamEdit, FacecamEditSchema } from '../../shared/reports/facecam-edit.ts';
import { type FileDrop, FileDropSchema } from '../../shared/reports/file-drop.ts';
import { ReportId } from '../../shared/reports/report-fields.ts';
import { VIEW_SCREENS, type ViewScreen } from '../../shared/reports/screens.ts';
import { type Stall, StallSchema } from '../../shared/reports/stall.ts';
import {
  type StreamPopOut,
  StreamPopOutSchema,
  type StreamReload,
  StreamReloadSchema,
} from '../../shared/reports/stream-tile.ts';
import { type StreamWatch, StreamWatchSchema } from '../../shared/reports/stream-watch.ts';
import { type VodVisitEvent, VodVisitEventSchema } from '../../shared/reports/vod-visit.ts';
import type { AppSettings, SettingsPatch } from '../../shared/settings/app-settings.ts';
import type { AppInfo } from '../../shared/system/app-info.ts';
import type { MachineInfo } from '../../shared/system/machine-info.ts';
import type { SupportReport } from '../../shared/system/support-report.ts';
import type { ToolsStatus } from '../../shared/system/tools-status.ts';
import type { UpdateStatus } from '../../shared/system/update-status.ts';
import { request } from '../channel.ts';
import { Anything, entriesOf, OnlyTrue, orNone, Text } from '../checks.ts';

/** The application itself: its window, settings, desktop, tools, updates and reports. */

/** The most characters that the clipboard and the keyboard take at once. */
const PASTE_MAX = 1_000_000;
const STALLS_MAX = 200;

/** A report that fails its check is dropped, and the page need not care. */
const ignored = { otherwise: undefined };
const TypedText = z.string().min(1).max(PASTE_MAX);

const StyleName = z.string().trim().min(1).max(80);
const StyleChanges = z
  .object({ name: StyleName.exactOptional(), settings: SettingsSchema.exactOptional() })
  .refine(({ name, settings }) => name !== undefined || settings !== undefined, 'nothing to change');

/** The language can be chosen on the sign-in screen; every other setting waits. */
export const isLoneLanguage = ([patch]: readonly unknown[]) =>
  typeof patch === 'object' &&
  patch !== null &&
  !Array.isArray(patch) &&
  Object.keys(patch).length === 1 &&
  Object.hasOwn(patch, 'language');

export const applicationRequests = {
  appInfo: request<() => AppInfo>('app:info', [], { beforeSignIn: true }),
  systemInfo: request<() => MachineInfo>('system:info', [], { beforeSignIn: true }),
  naturalScrolling: request<() => boolean>('system:naturalScrolling', [], { beforeSignIn: true }),

  getSettings: request<() => AppSettings>('settings:get', [], { beforeSignIn: true }),
  updateSettings: request<(patch: SettingsPatch) => AppSettings>('settings:update', [z.custom<SettingsPatch>()], {
    beforeSignIn: isLoneLanguage,
  }),

  windowFullScreen: request<() => boolean>('window:fullScreen', [], { beforeSignIn: true }),
  setFrameColour: request<(colour: string) => void>('window:setFrameColour', [Text], {
    beforeSignIn: true,
    otherwise: undefined,
  }),
  setTitleBarHeight: request<(height: number) => void>('window:setTitleBarHeight', [z.number()], {
    beforeSignIn: true,
    otherwise: undefined,
  }),

  chooseFolder: request<(options: { title: string; defaultPath?: string | undefined }) => string | null>(
    'dialog:chooseFolder',
    [z.object({ title: Text, defaultPath: orNone(Text) })],
    { otherwise: null },
  ),
  showFile: request<(path: string) => void>('shell:showFile', [Text], { otherwise: undefined }),
  openFile: request<(path: string) => void>('shell:openFile', [Text], { otherwise: undefined }),

  clearClipboard: request<() => void>('clipboard:clear', []),
  clipboardText: request<() => string>('clipboard:text', [], { beforeSignIn: true }),
  clipboardLink: request<() => string | null>('clipboard:link', []),
  copyText: request<(text: string) => void>('clipboard:copyText', [TypedText], {
    beforeSignIn: true,
    otherwise: undefined,
  }),
  insertText: request<(text: string) => void>('edit:insertText', [TypedText], {
    beforeSignIn: true,
    otherwise: undefined,
  }),
  deleteSelection: request<() => void>('edit:deleteSelection', [], { beforeSignIn: true }),

  listCaptionStyles: request<() => CaptionStylesDocument>('captionstyles:list', [], { beforeSignIn: true }),
  saveCaptionStyle: request<(name: string, settings: ProjectSettings) => CaptionStylesDocument>('captionstyles:save', [
    StyleName,
    SettingsSchema,
  ]),
  updateCaptionStyle: request<
    (id: string, input: { name?: string; settings?: ProjectSettings }) => CaptionStylesDocument
  >('captionstyles:update', [z.guid(), StyleChanges]),
  deleteCaptionStyle: request<(id: string) => CaptionStylesDocument>('captionstyles:delete', [z.guid()]),

  supportReport: request<() => SupportReport>('diagnostics:supportReport', [], { beforeSignIn: true }),
  reportFacecam: request<(edit: FacecamEdit) => void>('diagnostics:reportFacecam', [FacecamEditSchema], ignored),
  reportFileDrop: request<(drop: FileDrop) => void>('diagnostics:reportFileDrop', [FileDropSchema], ignored),
  reportPasteRefused: request<(text: string) => void>(
    'diagnostics:reportPasteRefused',
    [z.string().max(PASTE_MAX)],
    ignored,
  ),
  reportStalls: request<(stalls: Stall[]) => void>('diagnostics:reportStalls', [entriesOf(StallSchema, STALLS_MAX)], {
    beforeSignIn: true,
  }),
  reportStreamPopOut: request<(closed: StreamPopOut) => void>(
    'diagnostics:reportStreamPopOut',
    [StreamPopOutSchema],
    ignored,
  ),
  reportStreamReload: request<(reload: StreamReload) => void>(
    'diagnostics:reportStreamReload',
    [StreamReloadSchema],
    ignored,
  ),
  /** Answers true when the watch was told of already, and goes on as a new one. */
  reportStreamWatch: request<(watch: StreamWatch) => boolean>('diagnostics:reportStreamWatch', [StreamWatchSchema], {
    otherwise: false,
  }),
  reportView: request<(view: ViewScreen, sessionId: string, vod: boolean) => void>(
    'diagnostics:reportView',
    [z.enum(VIEW_SCREENS), z.guid(), OnlyTrue],
    { beforeSignIn: true, ...ignored },
  ),
  reportVod: request<(vodId: string, event: VodVisitEvent) => void>(
    'diagnostics:reportVod',
    [ReportId, VodVisitEventSchema],
    ignored,
  ),

  sendFeedback: request<(input: unknown) => { ok: true } | { ok: false; reason: 'offline' | 'failed' }>(
    'feedback:send',
    [Anything],
  ),
  pickFeedbackPictures: request<(max: number) => Uint8Array[]>('feedback:pickPictures', [z.int().min(1).max(5)], {
    otherwise: [],
  }),

  reportPresence: request<(scene: PresenceScene) => void>('presence:report', [PresenceSceneSchema], {
    beforeSignIn: true,
    ...ignored,
  }),
  toolsStatus: request<() => ToolsStatus>('tools:status', [], { beforeSignIn: true }),
  updateStatus: request<() => UpdateStatus>('updates:status', [], { beforeSignIn: true }),
  restartToUpdate: request<() => boolean>('updates:restart', [], { beforeSignIn: true }),
};
