/*
 * Describes the calls a page can make about the application, each as a channel name, a list of
 * argument schemas and options, plus two events sent the other way. Settings are the one case
 * where `beforeSignIn` is a function instead of `true`: `isLoneLanguage` looks at the first
 * argument, so a patch of just `{ language }` passes, while `{}`, an array, or a language together
 * with a second key doesn't. The patch itself goes through `z.custom` without a predicate, which
 * accepts every value.
 */
import { z } from 'zod';
import type { AppSettings, SettingsPatch } from '../../shared/settings/app-settings.ts';
import type { AppInfo } from '../../shared/system/app-info.ts';
import type { MachineInfo } from '../../shared/system/machine-info.ts';
import { event, request } from '../channel.ts';
import { orNone, PASTE_MAX, Text } from '../checks.ts';

/**
 * Shared by `copyText` and `insertText`. Nothing is trimmed, so a single space counts as text, but
 * the empty string is refused. Text longer than `PASTE_MAX` is refused as well, not cut short.
 */
const TypedText = z.string().min(1).max(PASTE_MAX);

/** The language can be chosen on the sign-in screen; every other setting waits. */
const isLoneLanguage = ([patch]: readonly unknown[]) =>
  typeof patch === 'object' &&
  patch !== null &&
  !Array.isArray(patch) &&
  Object.keys(patch).length === 1 &&
  Object.hasOwn(patch, 'language');

/** The application itself: its window, settings and desktop. `main/start` answers. */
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
};

/**
 * `openSettings` has no payload type, as the message itself says everything. `fullScreenChanged`
 * carries the same kind of boolean that `windowFullScreen` answers on request.
 */
export const applicationEvents = {
  /** To the main window. */
  openSettings: event()('menu:openSettings', 'onOpenSettings'),
  /** To the window that entered or left full screen. */
  fullScreenChanged: event<boolean>()('window:fullScreenChanged', 'onWindowFullScreen'),
};
