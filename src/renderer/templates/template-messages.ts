/*
 * Holds the translated label for a template and the word shown where none is chosen, in six
 * languages.
 */
import { defineMessages } from '../../shared/words/message.ts';

export const templateMessages = defineMessages({
  template: {
    en: 'Template',
    es: 'Plantilla',
    'pt-BR': 'Modelo',
    tr: 'Şablon',
    de: 'Vorlage',
    fr: 'Modèle',
  },
  noTemplate: {
    en: 'None',
    es: 'Ninguna',
    'pt-BR': 'Nenhum',
    tr: 'Yok',
    de: 'Keine',
    fr: 'Aucun',
  },
});
