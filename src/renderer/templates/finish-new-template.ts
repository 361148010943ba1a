import { goTo } from '../frame/routes/routes.ts';

/** Goes back to the dialog that asked for a new template, with its id or without one. */
export function finishNewTemplate(_templateId: string | null) {
  goTo('socials');
}
