import { defineMessages } from '../../shared/words/message.ts';

export const openVideoMessages = defineMessages({
  openVideo: {
    en: 'Open a video',
    es: 'Abrir un video',
    'pt-BR': 'Abrir um vídeo',
    tr: 'Video aç',
    de: 'Video öffnen',
    fr: 'Ouvrir une vidéo',
  },
});
