import type { Shell } from '../../platform/shell.ts';
import { accountHandlers } from '../accounts/account-handlers.ts';
import { captionHandlers } from '../captions/caption-handlers.ts';
import { captionStyleHandlers } from '../captions/caption-styles.ts';
import { clipHandlers } from '../clips/clip-handlers.ts';
import type { Handlers } from '../core/handlers.ts';
import { facecamHandlers } from '../facecams/facecam-handlers.ts';
import { feedbackHandlers } from '../feedback/feedback-handlers.ts';
import { fontHandlers } from '../fonts/font-handlers.ts';
import { highlightHandlers } from '../highlights/highlight-handlers.ts';
import { linkHandlers } from '../links/link-handlers.ts';
import { liveHandlers } from '../live/live.ts';
import { mediaHandlers } from '../media/media-handlers.ts';
import { postHandlers } from '../posts/post-handlers.ts';
import { presenceHandlers } from '../presence/presence.ts';
import { projectHandlers } from '../projects/project-handlers.ts';
import { previewCopyHandlers } from '../render/preview-copies/preview-copies.ts';
import { renderAnswers, renderQueue } from '../render/render-engine.ts';
import { diagnosticsHandlers } from '../reports/diagnostics-handlers.ts';
import { signInHandlers } from '../sign-in/sign-in-handlers.ts';
import { syncHandlers } from '../sync/sync-handlers.ts';
import { templateHandlers } from '../templates/template-handlers.ts';
import { toolHandlers } from '../tools/tool-downloads.ts';
import { updateHandlers } from '../updates/start-updater.ts';
import { vodHandlers } from '../vods/vod-handlers.ts';
import { applicationHandlers } from './application-handlers.ts';

/** Each subsystem adds its handlers here; a request that none of them answers fails. */
export const allHandlers = (shell: Shell): Partial<Handlers> => ({
  ...applicationHandlers(shell, renderQueue.hasOutput),
  ...accountHandlers,
  ...signInHandlers,
  ...feedbackHandlers(shell),
  ...captionHandlers,
  ...captionStyleHandlers,
  ...diagnosticsHandlers,
  ...presenceHandlers,
  ...updateHandlers,
  ...syncHandlers,
  ...templateHandlers,
  ...toolHandlers,
  ...renderAnswers,
  ...previewCopyHandlers,
  ...liveHandlers,
  ...linkHandlers,
  ...vodHandlers,
  ...highlightHandlers,
  ...mediaHandlers,
  ...postHandlers,
  ...fontHandlers,
  ...clipHandlers,
  ...facecamHandlers,
  ...projectHandlers,
});
