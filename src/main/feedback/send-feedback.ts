/*
 * Builds a form from the user's words, their pictures and details of the computer, and posts it to
 * the service with the current session token. Every outcome becomes a Sent value, so callers look
 * at ok and need not catch errors. The details are gathered anew for each report, and what depends
 * on the window is left out once that has closed.
 */
import { arch, cpus, release } from 'node:os';
import { setTimeout as wait } from 'node:timers/promises';
import type { AppWindow } from '../../platform/app-window.ts';
import type { Shell } from '../../platform/shell.ts';
import { failureReason } from '../../shared/words/failure.ts';
import { buildSettings } from '../build-settings.ts';
import { getSystemInfo } from '../core/machine-info.ts';
import { currentSettings } from '../core/settings.ts';
import { uiLanguage } from '../core/translate.ts';
import { displayOf } from '../core/window-place.ts';
import { currentEncoderStatus } from '../render/encoders.ts';
import { activityLog } from '../reports/activity-log.ts';
import { readInstallId } from '../reports/install-id.ts';
import { askService } from '../sign-in/ask-service.ts';
import { sessionToken } from '../sign-in/session.ts';
import { getSignInStatus } from '../sign-in/sign-in-status.ts';
import { formatFeedbackDetails } from './feedback-details.ts';
import type { FeedbackRequest } from './feedback-request.ts';

type Sent = { ok: true } | { ok: false; reason: 'offline' | 'failed' };
/**
 * Narrowed to the one method needed here, so a caller doesn't have to bring a whole Shell.
 */
type Screens = Pick<Shell, 'displays'>;

/** Sends what the user wrote, with what helps to understand it. */
export async function postFeedback(request: FeedbackRequest, window: AppWindow, screens: Screens): Promise<Sent> {
  try {
    // Inside the try, so that an error while gathering details also ends as 'failed' instead of
    // rejecting.
    const form = await feedbackForm(request, window, screens);
    const { ok, status } = await askService('/v1/feedback', { token: sessionToken(), form, limit: 30_000 });
    if (ok) return { ok };
    console.warn(`[feedback] refused: ${status}`);
    return { ok: false, reason: 'failed' };
  } catch (error) {
    // Only a connection failure is told as 'offline'; any other error is logged, since the page
    // learns no more than 'failed'.
    if (failureReason(error) === 'connection') return { ok: false, reason: 'offline' };
    console.error('[feedback]', error);
    return { ok: false, reason: 'failed' };
  }
}

async function feedbackForm(request: FeedbackRequest, window: AppWindow, screens: Screens): Promise<FormData> {
  const meta = {
    version: 1,
    message: request.message,
    installId: readInstallId(),
    appVersion: buildSettings.version,
    development: !buildSettings.shipped,
    screen: request.screen,
    details: await gatherFeedbackDetails(request, window, screens),
  };
  const form = new FormData();
  form.set('meta', JSON.stringify(meta));
  for (const [place, bytes] of request.pictures.entries()) {
    // Appended rather than set, because set would replace the picture before it under the same
    // key. Names count from 1: the first is picture-1.jpg.
    form.append('picture', new Blob([bytes], { type: 'image/jpeg' }), `picture-${place + 1}.jpg`);
  }
  return form;
}

/**
 * The longest that a report waits for the frame rate. After that the rate is null and its text is
 * left out; the timer doesn't keep the process alive.
 */
const FRAMES_LIMIT_MS = 1500;

/** A window that nobody sees any more shows no frames to count. */
const refreshRate = (window: AppWindow) =>
  Promise.race([window.frameRate(), wait(FRAMES_LIMIT_MS, null, { ref: false })]).catch(() => null);

async function gatherFeedbackDetails({ gpu }: FeedbackRequest, window: AppWindow, screens: Screens) {
  // Read once, so that the window's bounds and the display found for them belong together even if
  // it moves or closes during the awaits below.
  const place = window.closed ? undefined : window.place;
  return formatFeedbackDetails({
    ...buildSettings,
    machine: await getSystemInfo(),
    kernel: release(),
    architecture: arch(),
    processor: cpus()[0]?.model ?? '',
    gpu,
    ...(place && {
      window: place,
      display: displayOf(place.bounds, await screens.displays()),
      refreshHz: await refreshRate(window),
    }),
    language: uiLanguage(),
    settings: currentSettings(),
    encoders: currentEncoderStatus(),
    signIn: getSignInStatus(),
    activity: activityLog(),
  });
}
