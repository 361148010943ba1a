import { defineMessages } from '../words/message.ts';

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
  newTemplate: {
    en: 'New template',
    es: 'Nueva plantilla',
    'pt-BR': 'Novo modelo',
    tr: 'Yeni şablon',
    de: 'Neue Vorlage',
    fr: 'Nouveau modèle',
  },
});
