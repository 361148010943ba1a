/*
 * Names the editor layouts; the keys are the values in `EDITOR_LAYOUTS`, so a new layout needs an
 * entry here too.
 */
import { defineMessages } from '../../shared/words/message.ts';

export const editorLayoutMessages = defineMessages({
  standard: {
    en: 'Standard',
    es: 'Estándar',
    'pt-BR': 'Padrão',
    tr: 'Standart',
    de: 'Standard',
    fr: 'Standard',
  },
  'preview-right': {
    en: 'Preview right',
    es: 'Vista previa a la derecha',
    'pt-BR': 'Prévia à direita',
    tr: 'Önizleme sağda',
    de: 'Vorschau rechts',
    fr: 'Aperçu à droite',
  },
});
