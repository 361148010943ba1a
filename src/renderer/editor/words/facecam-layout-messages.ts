import { defineMessages } from '../../../shared/words/message.ts';

/** What each layout of the cams is called. */
export const facecamLayoutMessages = defineMessages({
  split: {
    en: 'Split',
    es: 'Dividida',
    'pt-BR': 'Dividido',
    tr: 'Bölünmüş',
    de: 'Geteilt',
    fr: 'Partagé',
  },
  fitted: {
    en: 'Fitted',
    es: 'Ajustada',
    'pt-BR': 'Ajustado',
    tr: 'Sığdırılmış',
    de: 'Eingepasst',
    fr: 'Ajusté',
  },
  free: {
    en: 'Free',
    es: 'Libre',
    'pt-BR': 'Livre',
    tr: 'Serbest',
    de: 'Frei',
    fr: 'Libre',
  },
});
