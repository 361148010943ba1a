import { defineMessages } from './message.ts';

export const actionMessages = defineMessages({
  getHelp: {
    en: 'Get help',
    es: 'Obtener ayuda',
    'pt-BR': 'Obter ajuda',
    tr: 'Yardım al',
    de: 'Hilfe holen',
    fr: "Obtenir de l'aide",
  },
  close: {
    en: 'Close',
    es: 'Cerrar',
    'pt-BR': 'Fechar',
    tr: 'Kapat',
    de: 'Schließen',
    fr: 'Fermer',
  },
  notNow: {
    en: 'Not now',
    es: 'Ahora no',
    'pt-BR': 'Agora não',
    tr: 'Şimdi değil',
    de: 'Nicht jetzt',
    fr: 'Plus tard',
  },
});
