import { defineMessages } from '../../shared/words/message.ts';

export const unplayableLinkMessages = defineMessages({
  pasteLink: {
    en: 'Paste a link to a video, clip or channel',
    es: 'Pega el enlace de un video, clip o canal',
    'pt-BR': 'Cole o link de um vídeo, clipe ou canal',
    tr: 'Bir video, klip veya kanal bağlantısı yapıştır',
    de: 'Füge einen Link zu einem Video, Clip oder Kanal ein',
    fr: "Collez le lien d'une vidéo, d'un clip ou d'une chaîne",
  },
  liveNotWatchable: {
    en: "Live streams from this site can't be watched in Strovia",
    es: 'Los directos de este sitio no se pueden ver en Strovia',
    'pt-BR': 'As lives deste site não podem ser assistidas no Strovia',
    tr: "Bu sitenin canlı yayınları Strovia'te izlenemez",
    de: 'Livestreams von dieser Seite lassen sich in Strovia nicht ansehen',
    fr: 'Les lives de ce site ne peuvent pas être regardés dans Strovia',
  },
  cantPlay: {
    en: "This video can't be played in Strovia",
    es: 'Este video no se puede reproducir en Strovia',
    'pt-BR': 'Este vídeo não pode ser reproduzido no Strovia',
    tr: "Bu video Strovia'te oynatılamıyor",
    de: 'Dieses Video lässt sich in Strovia nicht abspielen',
    fr: 'Cette vidéo ne peut pas être lue dans Strovia',
  },
});
