import type { Translator } from '../../../shared/words/translator.ts';
import { settingsNow, updateSettings } from '../../stores/settings-store.ts';
import { commonMessages } from '../../words/common-messages.ts';

/** Lets the user send renders elsewhere, and a failed one with them. Answers whether it is on its way. */
export async function chooseAnotherFolder(jobId: string, now: string | undefined, t: Translator): Promise<boolean> {
  const title = t(commonMessages.chooseAnotherFolder);
  const outputFolder = await strovia.chooseFolder({ title, defaultPath: now });
  if (!outputFolder) return false;
  await updateSettings({ outputFolder });
  // One that could not be stored has been taken back, and the job would fail in its old folder again.
  if (settingsNow()?.outputFolder !== outputFolder) return false;
  void strovia.retryRender(jobId);
  return true;
}
