import type { Language } from './language.ts';
import { formatMessage, type Message } from './message.ts';
import type { ValuesOf } from './message-values.ts';

/** Says a message in the one language that it is bound to. */
export interface Translator {
  <const M extends Message>(message: M, ...values: ValuesOf<M>): string;
  readonly language: Language;
}

export function translator(language: Language): Translator {
  const say = (message: Message, values?: Readonly<Record<string, string | number>>) =>
    formatMessage(message, language, values);
  return Object.assign(say, { language }) as Translator;
}
