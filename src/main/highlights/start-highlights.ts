import type { Shell } from '../../platform/shell.ts';
import { sameCaptionChoice } from '../../shared/highlights/caption-choice.ts';
import { onSettingsChange } from '../core/settings.ts';
import { removeOld } from '../core/temporary-files.ts';
import { ownTempFolder } from '../core/user-data.ts';
import { onSignInChange } from '../sign-in/sign-in-status.ts';
import { listClipsElsewhere } from '../vods/details/viewer-clips.ts';
import { restyleCaptions, restyleHere } from './captions/caption-wishes.ts';
import { watchWindows } from './notices/tell-of-state.ts';
import { endForSignOut, stopAllJobs } from './running/stop-job.ts';
import { serviceClips } from './service-clips.ts';
import { pictureMaker } from './viewer-pictures.ts';
import { captionChoiceNow, leaveSession, workshop } from './workshop-here.ts';

/** Whoever changes one setting may change the next one too. */
const SETTLED_AFTER_MS = 400;

export async function startHighlights(shell: Pick<Shell, 'windows'>) {
  watchWindows(shell);
  listClipsElsewhere(serviceClips);
  followCaptionSettings();
  onSignInChange(() => {
    if (leaveSession()) void endForSignOut(workshop);
  });
  // Whatever is older than this process was left by one that was cut short.
  await removeOld(ownTempFolder, (name) => name.startsWith('highlights-'), performance.now());
}

function followCaptionSettings() {
  let choice = captionChoiceNow();
  let settled: NodeJS.Timeout | undefined;
  onSettingsChange(() => {
    const next = captionChoiceNow();
    if (sameCaptionChoice(choice, next)) return;
    choice = next;
    for (const job of workshop.jobs.values()) restyleHere(job);
    clearTimeout(settled);
    settled = setTimeout(() => {
      for (const job of workshop.jobs.values()) restyleCaptions(job);
    }, SETTLED_AFTER_MS);
  });
}

export function stopAllHighlights() {
  pictureMaker.stopAll();
  return stopAllJobs(workshop);
}
