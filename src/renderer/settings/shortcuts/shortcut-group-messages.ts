import { defineMessages } from '../../../shared/words/message.ts';

export const shortcutGroupMessages = defineMessages({
  Playback: {
    en: 'Playback',
    es: 'Reproducción',
    'pt-BR': 'Reprodução',
    tr: 'Oynatma',
    de: 'Wiedergabe',
    fr: 'Lecture',
  },
  Editing: {
    en: 'Editing',
    es: 'Edición',
    'pt-BR': 'Edição',
    tr: 'Düzenleme',
    de: 'Bearbeiten',
    fr: 'Montage',
  },
  Timeline: {
    en: 'Timeline',
    es: 'Línea de tiempo',
    'pt-BR': 'Linha do tempo',
    tr: 'Zaman çizelgesi',
    de: 'Zeitleiste',
    fr: 'Timeline',
  },
  Project: {
    en: 'Project',
    es: 'Proyecto',
    'pt-BR': 'Projeto',
    tr: 'Proje',
    de: 'Projekt',
    fr: 'Projet',
  },
});
