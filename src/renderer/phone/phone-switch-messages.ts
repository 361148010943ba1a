/*
 * Gives the texts for previewing a video as an app shows it, each under one name and in the same
 * six languages.
 */
import { defineMessages } from '../../shared/words/message.ts';

/**
 * Each translation of overlayShows keeps the {app} mark, because the app's name stands in a
 * different place: it ends the English sentence and opens the Turkish one. The filler handles are
 * single lower-case words without an @, in plain letters, so Turkish has adin beside the name
 * Adın.
 */
export const phoneSwitchMessages = defineMessages({
  platformOverlay: {
    en: 'Preview on TikTok, Shorts or Reels',
    es: 'Vista previa en TikTok, Shorts o Reels',
    'pt-BR': 'Prévia no TikTok, Shorts ou Reels',
    tr: "TikTok, Shorts ya da Reels'te önizle",
    de: 'Vorschau auf TikTok, Shorts oder Reels',
    fr: 'Aperçu sur TikTok, Shorts ou Reels',
  },
  overlayOff: {
    en: 'Off',
    es: 'Ninguno',
    'pt-BR': 'Nenhum',
    tr: 'Kapalı',
    de: 'Aus',
    fr: 'Aucun',
  },
  overlayShows: {
    en: 'See it as {app} shows it',
    es: 'Míralo como lo muestra {app}',
    'pt-BR': 'Veja como o {app} mostra',
    tr: '{app} içinde göründüğü gibi gör',
    de: 'So zeigt es {app}',
    fr: "Comme {app} l'affiche",
  },
  fillerName: {
    en: 'Your Name',
    es: 'Tu nombre',
    'pt-BR': 'Seu nome',
    tr: 'Adın',
    de: 'Dein Name',
    fr: 'Votre nom',
  },
  fillerHandle: {
    en: 'yourname',
    es: 'tunombre',
    'pt-BR': 'seunome',
    tr: 'adin',
    de: 'deinname',
    fr: 'votrenom',
  },
  fillerCaption: {
    en: 'Your description goes here #fyp',
    es: 'Aquí va tu descripción #fyp',
    'pt-BR': 'Sua descrição aparece aqui #fyp',
    tr: 'Açıklaman burada görünür #fyp',
    de: 'Hier steht deine Beschreibung #fyp',
    fr: 'Votre description ici #fyp',
  },
});
