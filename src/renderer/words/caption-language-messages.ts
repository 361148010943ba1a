/*
 * Two texts about the language of captions, each written out in six languages so that a translator
 * can pick the one it needs.
 */
import { defineMessages } from '../../shared/words/message.ts';

export const captionLanguageMessages = defineMessages({
  captionsLanguage: {
    en: 'Captions language',
    es: 'Idioma de los subtítulos',
    'pt-BR': 'Idioma das legendas',
    tr: 'Altyazı dili',
    de: 'Sprache der Untertitel',
    fr: 'Langue des sous-titres',
  },
  searchLanguages: {
    en: 'Search languages',
    es: 'Buscar idiomas',
    'pt-BR': 'Pesquisar idiomas',
    tr: 'Dil ara',
    de: 'Sprachen suchen',
    fr: 'Rechercher une langue',
  },
});
