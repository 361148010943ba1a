/*
 * Gives the request to choose a profile picture in each supported language, keyed by its language
 * code.
 */
import { defineMessages } from '../../shared/words/message.ts';

export const overlayPictureMessages = defineMessages({
  choosePicture: {
    en: 'Choose a profile picture',
    es: 'Elegir una foto de perfil',
    'pt-BR': 'Escolher uma foto de perfil',
    tr: 'Profil resmi seç',
    de: 'Profilbild auswählen',
    fr: 'Choisir une photo de profil',
  },
});
