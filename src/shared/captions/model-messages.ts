import { defineMessages } from '../words/message.ts';

export const modelMessages = defineMessages({
  fast: {
    en: 'Fast',
    es: 'Rápido',
    'pt-BR': 'Rápido',
    tr: 'Hızlı',
    de: 'Schnell',
    fr: 'Rapide',
  },
  balanced: {
    en: 'Balanced',
    es: 'Equilibrado',
    'pt-BR': 'Equilibrado',
    tr: 'Dengeli',
    de: 'Ausgewogen',
    fr: 'Équilibré',
  },
  accurate: {
    en: 'Accurate',
    es: 'Preciso',
    'pt-BR': 'Preciso',
    tr: 'Hassas',
    de: 'Genau',
    fr: 'Précis',
  },
  speedSeconds: {
    en: 'about {seconds} s per minute of video',
    es: 'unos {seconds} s por minuto de video',
    'pt-BR': 'cerca de {seconds} s por minuto de vídeo',
    tr: 'video dakikası başına yaklaşık {seconds} sn',
    de: 'etwa {seconds} s pro Minute Video',
    fr: 'environ {seconds} s par minute de vidéo',
  },
  speedMinutes: {
    en: 'about {minutes} min per minute of video',
    es: 'unos {minutes} min por minuto de video',
    'pt-BR': 'cerca de {minutes} min por minuto de vídeo',
    tr: 'video dakikası başına yaklaşık {minutes} dk',
    de: 'etwa {minutes} min pro Minute Video',
    fr: 'environ {minutes} min par minute de vidéo',
  },
});
