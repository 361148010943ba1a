import { z } from 'zod';
import type { CaptionStylesDocument } from '../../shared/looks/caption-look.ts';
import { type ProjectSettings, SettingsSchema } from '../../shared/project/settings.ts';
import type { AppSettings, SettingsPatch } from '../../shared/settings/app-settings.ts';
import type { AppInfo } from '../../shared/system/app-info.ts';
import type { MachineInfo } from '../../shared/system/machine-info.ts';
import type { SupportReport } from '../../shared/system/support-report.ts';
import type { ToolsStatus } from '../../shared/system/tools-status.ts';
import type { UpdateStatus } from '../../shared/system/update-status.ts';
import { request } from '../channel.ts';
import { Anything, OnlyTrue, orNone, Text } from '../checks.ts';

/** The application itself: its window, settings, desktop, tools, updates and reports. */

export const VIEW_SCREENS = [
  'home',
  'viewer',
  'library',
  'editor',
  'queue',
  'settings',
  'socials',
  'updating',
  'sign-in',
  'choose-username',
  'setup',
] as const;
export type ViewScreen = (typeof VIEW_SCREENS)[number];

/** The most characters that the clipboard and the keyboard take at once. */
const PASTE_MAX = 1_000_000;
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
  reportFacecam: request<(edit: unknown) => void>('diagnostics:reportFacecam', [Anything]),
  reportFileDrop: request<(report: unknown) => void>('diagnostics:reportFileDrop', [Anything]),
  reportPasteRefused: request<(text: string) => void>('diagnostics:reportPasteRefused', [z.string().max(PASTE_MAX)], {
    otherwise: undefined,
  }),
  reportStalls: request<(stalls: unknown) => void>('diagnostics:reportStalls', [Anything], { beforeSignIn: true }),
  reportStreamPopOut: request<(report: unknown) => void>('diagnostics:reportStreamPopOut', [Anything]),
  reportStreamReload: request<(report: unknown) => void>('diagnostics:reportStreamReload', [Anything]),
  reportStreamWatch: request<(report: unknown) => boolean>('diagnostics:reportStreamWatch', [Anything]),
  reportView: request<(view: ViewScreen, sessionId: string, vod: boolean) => void>(
    'diagnostics:reportView',
    [z.enum(VIEW_SCREENS), z.guid(), OnlyTrue],
    { beforeSignIn: true, otherwise: undefined },
  ),
  reportVod: request<(vodId: string, report: unknown) => void>(
    'diagnostics:reportVod',
    [z.string().regex(/^[\w-]{1,64}$/), Anything],
    { otherwise: undefined },
  ),

  sendFeedback: request<(input: unknown) => { ok: true } | { ok: false; reason: 'offline' | 'failed' }>(
    'feedback:send',
    [Anything],
  ),
  pickFeedbackPictures: request<(max: number) => Uint8Array[]>('feedback:pickPictures', [z.int().min(1).max(5)], {
    otherwise: [],
  }),

  reportPresence: request<(scene: unknown) => void>('presence:report', [Anything], { beforeSignIn: true }),
  toolsStatus: request<() => ToolsStatus>('tools:status', [], { beforeSignIn: true }),
  updateStatus: request<() => UpdateStatus>('updates:status', [], { beforeSignIn: true }),
  restartToUpdate: request<() => boolean>('updates:restart', [], { beforeSignIn: true }),
};
