import { defineMessages } from '../../../../shared/words/message.ts';

export const transitionPanelMessages = defineMessages({
  transition: {
    en: 'Transition',
    es: 'Transición',
    'pt-BR': 'Transição',
    tr: 'Geçiş',
    de: 'Übergang',
    fr: 'Transition',
  },
  videoStart: {
    en: 'Video start',
    es: 'Inicio del video',
    'pt-BR': 'Início do vídeo',
    tr: 'Video başlangıcı',
    de: 'Anfang des Videos',
    fr: 'Début de la vidéo',
  },
  videoEnd: {
    en: 'Video end',
    es: 'Final del video',
    'pt-BR': 'Fim do vídeo',
    tr: 'Video sonu',
    de: 'Ende des Videos',
    fr: 'Fin de la vidéo',
  },
  direction: {
    en: 'Direction',
    es: 'Dirección',
    'pt-BR': 'Direção',
    tr: 'Yön',
    de: 'Richtung',
    fr: 'Direction',
  },
  applyToAll: {
    en: 'Apply to all',
    es: 'Aplicar a todas',
    'pt-BR': 'Aplicar a todas',
    tr: 'Hepsine uygula',
    de: 'Auf alle anwenden',
    fr: 'Appliquer à toutes',
  },
});
