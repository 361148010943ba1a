import { defineMessages } from '../../../shared/words/message.ts';

export const highlightsNoticeMessages = defineMessages({
  highlightsReady: {
    en: 'Your highlights are ready',
    es: 'Tus mejores momentos están listos',
    'pt-BR': 'Seus melhores momentos estão prontos',
    tr: 'Öne çıkanların hazır',
    de: 'Deine Highlights sind fertig',
    fr: 'Vos temps forts sont prêts',
  },
  clickToSee: {
    en: 'Click to see them.',
    es: 'Haz clic para verlos.',
    'pt-BR': 'Clique para vê-los.',
    tr: 'Görmek için tıkla.',
    de: 'Klick, um sie zu sehen.',
    fr: 'Cliquez pour les voir.',
  },
});
