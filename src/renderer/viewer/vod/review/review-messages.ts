import { defineMessages } from '../../../../shared/words/message.ts';

export const reviewMessages = defineMessages({
  startHere: {
    en: 'Start here',
    es: 'Empezar aquí',
    'pt-BR': 'Começar aqui',
    tr: 'Burada başlat',
    de: 'Hier beginnen',
    fr: 'Commencer ici',
  },
  endHere: {
    en: 'End here',
    es: 'Terminar aquí',
    'pt-BR': 'Terminar aqui',
    tr: 'Burada bitir',
    de: 'Hier enden',
    fr: 'Finir ici',
  },
  startHereHint: {
    en: 'The clip starts where the video is now (I)',
    es: 'El clip empieza donde está el video ahora (I)',
    'pt-BR': 'O clipe começa onde o vídeo está agora (I)',
    tr: 'Klip, videonun şu an olduğu yerde başlar (I)',
    de: 'Der Clip beginnt dort, wo das Video jetzt ist (I)',
    fr: 'Le clip commence là où la vidéo se trouve (I)',
  },
  endHereHint: {
    en: 'The clip ends where the video is now (O)',
    es: 'El clip termina donde está el video ahora (O)',
    'pt-BR': 'O clipe termina onde o vídeo está agora (O)',
    tr: 'Klip, videonun şu an olduğu yerde biter (O)',
    de: 'Der Clip endet dort, wo das Video jetzt ist (O)',
    fr: 'Le clip se termine là où la vidéo se trouve (O)',
  },
});
