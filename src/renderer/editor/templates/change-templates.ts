import type { TemplatesDocument } from '../../../shared/templates/templates-document.ts';
import { showTemplates } from '../../stores/templates-mirror.ts';

export const TEMPLATE_NAME_MAX = 60;

/** Shows the templates as a change leaves them; one that fails leaves the list as it is. */
export async function changeTemplates(change: Promise<TemplatesDocument>) {
  try {
    showTemplates(await change);
  } catch (error) {
    console.error('[templates] a change failed', error);
  }
}
