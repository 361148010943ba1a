import { defineMessages } from '../../../shared/words/message.ts';

export const textMenuMessages = defineMessages({
  paste: {
    en: 'Paste',
    es: 'Pegar',
    'pt-BR': 'Colar',
    tr: 'Yapıştır',
    de: 'Einfügen',
    fr: 'Coller',
  },
  selectAll: {
    en: 'Select all',
    es: 'Seleccionar todo',
    'pt-BR': 'Selecionar tudo',
    tr: 'Tümünü seç',
    de: 'Alles auswählen',
    fr: 'Tout sélectionner',
  },
});
