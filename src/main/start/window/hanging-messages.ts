import { defineMessages } from '../../../shared/words/message.ts';

export const hangingMessages = defineMessages({
  title: {
    en: "Strovia isn't responding",
    es: 'Strovia no responde',
    'pt-BR': 'O Strovia não está respondendo',
    tr: 'Strovia yanıt vermiyor',
    de: 'Strovia reagiert nicht',
    fr: 'Strovia ne répond pas',
  },
  detail: {
    en: "It may recover if you wait. If you close it now, changes that aren't saved yet will be lost.",
    es: 'Quizá se recupere si esperas. Si lo cierras ahora, se perderán los cambios que aún no se han guardado.',
    'pt-BR': 'Ele pode voltar se você esperar. Se fechar agora, as alterações ainda não salvas serão perdidas.',
    tr: 'Beklersen düzelebilir. Şimdi kapatırsan henüz kaydedilmemiş değişiklikler kaybolacak.',
    de: 'Vielleicht geht es gleich weiter. Wenn du es jetzt schließt, gehen noch nicht gespeicherte Änderungen verloren.',
    fr: 'Il se rétablira peut-être si vous patientez. Si vous le fermez maintenant, les modifications non enregistrées seront perdues.',
  },
});
