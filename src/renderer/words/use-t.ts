import { createElement, Fragment, type ReactElement, type ReactNode } from 'react';
import type { Language } from '../../shared/words/language.ts';
import { formatParts, type Message, type RichValues } from '../../shared/words/message.ts';
import type { RichValuesOf } from '../../shared/words/message-values.ts';
import { type Translator, translator } from '../../shared/words/translator.ts';
import { useLanguage } from './language-store.ts';

/** `t(commonMessages.save)` is a text; `t.language` is the language for numbers, dates and sorting. */
export interface PageTranslator extends Translator {
  /** For texts with tags: `t.rich(topBarMessages.downloadingTools, { percent, b: (text) => <b>{text}</b> })`. */
  rich<const M extends Message>(message: M, values: RichValuesOf<M, ReactNode>): ReactElement;
}

const made = new Map<Language, PageTranslator>();

/** The same one for as long as the language stays, so that effects and memos may depend on it. */
export function pageTranslator(language: Language): PageTranslator {
  let t = made.get(language);
  if (!t) {
    const rich = (message: Message, values: RichValues<ReactNode>) =>
      createElement(Fragment, null, ...formatParts(message, language, values));
    t = Object.assign(translator(language), { rich }) as PageTranslator;
    made.set(language, t);
  }
  return t;
}

export const useT = (): PageTranslator => pageTranslator(useLanguage() ?? 'en');
