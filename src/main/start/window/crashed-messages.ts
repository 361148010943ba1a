import { defineMessages } from '../../../shared/words/message.ts';

export const crashedMessages = defineMessages({
  title: {
    en: 'Strovia keeps crashing',
    es: 'Strovia se cierra una y otra vez',
    'pt-BR': 'O Strovia continua travando',
    tr: 'Strovia sürekli çöküyor',
    de: 'Strovia stürzt immer wieder ab',
    fr: 'Strovia plante à répétition',
  },
  detail: {
    en: 'It may help to close other programs first. What was saved is still there.',
    es: 'Puede ayudar cerrar antes otros programas. Lo que ya se había guardado sigue ahí.',
    'pt-BR': 'Fechar outros programas antes pode ajudar. O que já estava salvo continua lá.',
    tr: 'Önce diğer programları kapatmak işe yarayabilir. Kaydedilenler yerinde duruyor.',
    de: 'Vielleicht hilft es, vorher andere Programme zu schließen. Was gespeichert war, ist noch da.',
    fr: "Fermer d'autres programmes peut aider. Ce qui était enregistré est toujours là.",
  },
  tryAgain: {
    en: 'Try again',
    es: 'Reintentar',
    'pt-BR': 'Tentar de novo',
    tr: 'Tekrar dene',
    de: 'Erneut versuchen',
    fr: 'Réessayer',
  },
});
