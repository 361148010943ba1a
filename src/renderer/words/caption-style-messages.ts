/*
 * Texts for choosing how captions are written, each in six languages, and a lookup from a style to
 * the message that names it. Code that holds a `CaptionStyle` takes its message from the lookup
 * and needs no case of its own for each style. The French texts write the no-break space before a
 * colon as an escape, since in the source it would look like a plain space.
 */
import type { CaptionStyle } from '../../shared/highlights/caption-choice.ts';
import { defineMessages, type Message } from '../../shared/words/message.ts';

/** How the captions of highlights are written, as the settings and the list of highlights say it. */
export const captionStyleMessages = defineMessages({
  captionStyle: {
    en: 'Caption style',
    es: 'Estilo del texto',
    'pt-BR': 'Estilo da legenda',
    tr: 'Açıklama tarzı',
    de: 'Textstil',
    fr: 'Style de légende',
  },
  captionStyleDetail: {
    en: 'Short: a few words. Detailed: says what happened.',
    es: 'Corto: unas pocas palabras. Detallado: cuenta lo que pasó.',
    'pt-BR': 'Curta: poucas palavras. Detalhada: diz o que aconteceu.',
    tr: 'Kısa: birkaç kelime. Ayrıntılı: ne olduğunu anlatır.',
    de: 'Kurz: ein paar Wörter. Ausführlich: sagt, was passiert ist.',
    fr: "Courte\u00A0: quelques mots. Détaillée\u00A0: dit ce qui s'est passé.",
  },
  captionShort: {
    en: 'Short',
    es: 'Corto',
    'pt-BR': 'Curta',
    tr: 'Kısa',
    de: 'Kurz',
    fr: 'Courte',
  },
  captionDetailed: {
    en: 'Detailed',
    es: 'Detallado',
    'pt-BR': 'Detalhada',
    tr: 'Ayrıntılı',
    de: 'Ausführlich',
    fr: 'Détaillée',
  },
  captionEmojis: {
    en: 'Emojis',
    es: 'Emojis',
    'pt-BR': 'Emojis',
    tr: 'Emojiler',
    de: 'Emojis',
    fr: 'Emojis',
  },
  captionHashtags: {
    en: 'Hashtags',
    es: 'Hashtags',
    'pt-BR': 'Hashtags',
    tr: "Hashtag'ler",
    de: 'Hashtags',
    fr: 'Hashtags',
  },
});

/**
 * A style added to `CaptionStyle` without a name here fails the type check. The values are
 * messages rather than texts, so the language is still open.
 */
export const captionStyleNames: Readonly<Record<CaptionStyle, Message>> = {
  short: captionStyleMessages.captionShort,
  detailed: captionStyleMessages.captionDetailed,
};
