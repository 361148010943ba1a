/*
 * Holds the two texts of the home screen's drop button, the bold line and the smaller one beneath
 * it, in six languages under the same keys for each message.
 */
import { defineMessages } from '../../shared/words/message.ts';

export const openPanelMessages = defineMessages({
  dropVideo: {
    en: 'Drop a video here',
    es: 'Suelta un video aquí',
    'pt-BR': 'Solte um vídeo aqui',
    tr: 'Videoyu buraya bırak',
    de: 'Video hier ablegen',
    fr: 'Déposez une vidéo ici',
  },
  orChoose: {
    en: 'or choose one from this computer',
    es: 'o elige uno de esta computadora',
    'pt-BR': 'ou escolha um deste computador',
    tr: 'ya da bu bilgisayardan birini seç',
    de: 'oder eins von diesem Computer auswählen',
    fr: 'ou choisissez-en une sur cet ordinateur',
  },
});
