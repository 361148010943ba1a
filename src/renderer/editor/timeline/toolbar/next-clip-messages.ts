import { defineMessages } from '../../../../shared/words/message.ts';

export const nextClipMessages = defineMessages({
  nextClip: {
    en: 'Next clip',
    es: 'Siguiente clip',
    'pt-BR': 'Próximo clipe',
    tr: 'Sonraki klip',
    de: 'Nächster Clip',
    fr: 'Clip suivant',
  },
  autoNext: {
    en: 'Auto',
    es: 'Auto',
    'pt-BR': 'Auto',
    tr: 'Otomatik',
    de: 'Auto',
    fr: 'Auto',
  },
  nextAfterRender: {
    en: 'Go to the next clip after Render',
    es: 'Pasar al siguiente clip después de renderizar',
    'pt-BR': 'Ir para o próximo clipe depois de renderizar',
    tr: "Render'dan sonra sıradaki klibe geç",
    de: 'Nach dem Rendern zum nächsten Clip gehen',
    fr: 'Passer au clip suivant après le rendu',
  },
});
