import type { Project } from '../../shared/project/document.ts';
import { failureReason } from '../../shared/words/failure.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { footageProps } from './footage-props.ts';

/** A project came into the Editor, or its files could not be read. `reopened`: it is a clip's, not a new one. */
export function reportEditorOpened(result: Project | 'unreadable' | null, reopened: boolean) {
  if (result === 'unreadable') trackUsage('editor_open_failed', { reason: result, reopened });
  else if (result) {
    const seconds = result.media.find(({ kind }) => kind === 'video')?.duration ?? null;
    trackUsage('editor_opened', { reopened, seconds, ...footageProps(result.media) });
  }
}

export const reportEditorOpenFailed = (error: unknown, reopened: boolean) =>
  trackUsage('editor_open_failed', { reason: failureReason(error), reopened });
