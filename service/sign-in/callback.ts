import { z } from 'zod';
import { SIGN_IN_PROVIDERS } from '../../src/shared/sign-in/providers.ts';

/** What the application sends along when it lets the browser ask the user something: where it waits for the answer. */
export const QuestionSchema = z.object({
  provider: z.enum(SIGN_IN_PROVIDERS),
  port: z.coerce.number().int().min(1).max(65535),
  state: z.string().min(1),
});
export type Question = z.infer<typeof QuestionSchema>;

const callbackAddress = ({ port, state }: Question, answer: Readonly<Record<string, string>>) =>
  `http://127.0.0.1:${port}/callback?${new URLSearchParams({ state, ...answer })}`;

/** Sends the browser back to the application. */
export const callBack = (question: Question, answer: Readonly<Record<string, string>>) =>
  Response.redirect(callbackAddress(question, answer), 303);

export const cancelAddress = (question: Question) => callbackAddress(question, { error: 'access_denied' });
