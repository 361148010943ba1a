import { defineMessages } from '../words/message.ts';

export const projectMessages = defineMessages({
  untitled: {
    en: 'Untitled',
    es: 'Sin título',
    'pt-BR': 'Sem título',
    tr: 'Adsız',
    de: 'Unbenannt',
    fr: 'Sans titre',
  },
  textTitle: {
    en: 'YOUR CLIP TITLE',
    es: 'TÍTULO DE TU CLIP',
    'pt-BR': 'TÍTULO DO SEU CLIPE',
    tr: 'KLİP BAŞLIĞIN',
    de: 'DEIN CLIPTITEL',
    fr: 'TITRE DE VOTRE CLIP',
  },
});
