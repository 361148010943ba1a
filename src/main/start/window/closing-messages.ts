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
  unrenderedTitle: {
    en: 'A video is still waiting to be rendered',
    es: 'Todavía hay un vídeo por renderizar',
    'pt-BR': 'Ainda há um vídeo para renderizar',
    tr: 'Render bekleyen bir video var',
    de: 'Ein Video wartet noch aufs Rendern',
    fr: 'Une vidéo attend encore son rendu',
  },
  unrenderedDetail: {
    en: "Its captions or facecam aren't ready yet. If you close Strovia now, it won't be rendered.",
    es: 'Sus subtítulos o su facecam aún no están listos. Si cierras Strovia ahora, no se renderizará.',
    'pt-BR':
      'As legendas ou a facecam dele ainda não estão prontas. Se você fechar o Strovia agora, ele não será renderizado.',
    tr: "Altyazıları veya facecam'i henüz hazır değil. Strovia'yı şimdi kapatırsan render alınmayacak.",
    de: 'Seine Untertitel oder seine Facecam sind noch nicht fertig. Wenn du Strovia jetzt schließt, wird es nicht gerendert.',
    fr: 'Ses sous-titres ou sa facecam ne sont pas encore prêts. Si vous fermez Strovia maintenant, elle ne sera pas rendue.',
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
