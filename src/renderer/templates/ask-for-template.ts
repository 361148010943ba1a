import { goTo, screenHref } from '../frame/routes/routes.ts';

/** A dialog sends the user to design a template, and comes back with all that it held. */

const KEY = 'strovia.newTemplate';

interface Asked<Draft> {
  readonly draft: Draft;
  /** There once the design has ended; null when no template came of it. */
  readonly templateId?: string | null;
}

const read = <Draft>(): Asked<Draft> | null => JSON.parse(sessionStorage.getItem(KEY) ?? 'null');
const write = (asked: Asked<unknown>) => sessionStorage.setItem(KEY, JSON.stringify(asked));

/** Leaves the dialog for the Editor. The draft is what opens it again. */
export function startNewTemplate(draft: object) {
  write({ draft });
  location.hash = screenHref('editor', { template: 'new' });
}

/** Goes back to the dialog, with the new template's id or without one. */
export function finishNewTemplate(templateId: string | null) {
  const asked = read();
  if (asked) write({ ...asked, templateId });
  goTo('socials');
}

/** The draft of a dialog whose design has ended, once. While the user still designs there is none. */
export function takeNewTemplate<Draft>(): Required<Asked<Draft>> | null {
  const { draft, templateId } = read<Draft>() ?? {};
  if (draft === undefined || templateId === undefined) return null;
  sessionStorage.removeItem(KEY);
  return { draft, templateId };
}
