import { defineMessages } from '../../../shared/words/message.ts';

export const closingMessages = defineMessages({
  unsavedTitle: {
    en: "Your latest changes aren't saved",
    es: 'Tus últimos cambios no están guardados',
    'pt-BR': 'Suas últimas alterações não foram salvas',
    tr: 'Son değişikliklerin kaydedilmedi',
    de: 'Deine letzten Änderungen sind nicht gespeichert',
    fr: 'Vos dernières modifications ne sont pas enregistrées',
  },
  unsavedDetail: {
    en: "Strovia couldn't save them. If you close it now, they'll be lost.",
    es: 'Strovia no pudo guardarlos. Si lo cierras ahora, se perderán.',
    'pt-BR': 'O Strovia não conseguiu salvá-las. Se você fechar agora, elas serão perdidas.',
    tr: 'Strovia bunları kaydedemedi. Şimdi kapatırsan kaybolacaklar.',
    de: 'Strovia konnte sie nicht speichern. Wenn du es jetzt schließt, gehen sie verloren.',
    fr: "Strovia n'a pas pu les enregistrer. Si vous le fermez maintenant, elles seront perdues.",
  },
  closeAnyway: {
    en: 'Close anyway',
    es: 'Cerrar de todos modos',
    'pt-BR': 'Fechar mesmo assim',
    tr: 'Yine de kapat',
    de: 'Trotzdem schließen',
    fr: 'Fermer quand même',
  },
  keepOpen: {
    en: 'Keep Strovia open',
    es: 'Mantener Strovia abierto',
    'pt-BR': 'Manter o Strovia aberto',
    tr: 'Strovia açık kalsın',
    de: 'Strovia offen lassen',
    fr: 'Garder Strovia ouvert',
  },
});
