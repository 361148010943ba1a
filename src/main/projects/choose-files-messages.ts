import { defineMessages } from '../../shared/words/message.ts';

export const chooseFilesMessages = defineMessages({
  openVideo: {
    en: 'Open a video',
    es: 'Abrir un video',
    'pt-BR': 'Abrir um vídeo',
    tr: 'Video aç',
    de: 'Video öffnen',
    fr: 'Ouvrir une vidéo',
  },
  uploadMedia: {
    en: 'Upload media',
    es: 'Subir medios',
    'pt-BR': 'Enviar mídia',
    tr: 'Medya yükle',
    de: 'Medien hochladen',
    fr: 'Importer des médias',
  },
  videoAudioImages: {
    en: 'Video, audio and images',
    es: 'Video, audio e imágenes',
    'pt-BR': 'Vídeo, áudio e imagens',
    tr: 'Video, ses ve görseller',
    de: 'Video, Audio und Bilder',
    fr: 'Vidéo, audio et images',
  },
});
