import { defineMessages } from '../../shared/words/message.ts';

export const templateNameMessages = defineMessages({
  template: {
    en: 'Template',
    es: 'Plantilla',
    'pt-BR': 'Modelo',
    tr: 'Şablon',
    de: 'Vorlage',
    fr: 'Modèle',
  },
  newTemplate: {
    en: 'New template',
    es: 'Nueva plantilla',
    'pt-BR': 'Novo modelo',
    tr: 'Yeni şablon',
    de: 'Neue Vorlage',
    fr: 'Nouveau modèle',
  },
  untitled: {
    en: 'Untitled',
    es: 'Sin título',
    'pt-BR': 'Sem título',
    tr: 'Adsız',
    de: 'Unbenannt',
    fr: 'Sans titre',
  },
  clip: {
    en: 'Clip',
    es: 'Clip',
    'pt-BR': 'Clipe',
    tr: 'Klip',
    de: 'Clip',
    fr: 'Clip',
  },
});
