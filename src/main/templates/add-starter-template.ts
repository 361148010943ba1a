import { pushEvent } from '../core/push-event.ts';
import { changeSettings, currentSettings } from '../core/settings.ts';
import { buildStarterTemplate, STARTER_TEMPLATE_ID } from './starter-template.ts';
import { addTemplateIfMissing } from './template-store.ts';

/** What the user's account knows of templates. */
interface AccountTemplates {
  /** It has the starter template, or once threw it away. */
  readonly hadStarter: boolean;
  readonly ids: readonly string[];
}

let adding: Promise<void> | null = null;

/** Gives this computer its first template, once, and new clips the look of it where they have none. */
export function addStarterTemplate(account: AccountTemplates): Promise<void> {
  adding ??= add(account).finally(() => {
    adding = null;
  });
  return adding;
}

async function add({ hadStarter, ids }: AccountTemplates) {
  if (currentSettings().starterTemplateAdded) return;
  if (!hadStarter) {
    const { templates } = await addTemplateIfMissing(buildStarterTemplate(Date.now()));
    const known = [...ids, ...templates.map(({ id }) => id)];
    const { defaultTemplateId } = currentSettings();
    const isKnown = defaultTemplateId !== null && known.includes(defaultTemplateId);
    if (!isKnown) await changeSettings({ defaultTemplateId: STARTER_TEMPLATE_ID });
  }
  await changeSettings({ starterTemplateAdded: true });
  pushEvent('syncSynced', { accounts: false, templates: true, settings: true });
}
