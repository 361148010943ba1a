import { actionMessages } from '../../shared/words/action-messages.ts';
import { defineMessages } from '../../shared/words/message.ts';

export const missingMediaMessages = defineMessages({
  keepsTrying: {
    en: 'Strovia keeps trying.',
    es: 'Strovia sigue intentándolo.',
    'pt-BR': 'O Strovia continua tentando.',
    tr: 'Strovia denemeye devam ediyor.',
    de: 'Strovia versucht es weiter.',
    fr: "Strovia continue d'essayer.",
  },
  missingWhy: {
    en: '{count, plural, one {It was moved or deleted. Find it to keep your edit.} other {They were moved or deleted. Find them to keep your edit.}}',
    es: '{count, plural, one {Se movió o se eliminó. Búscalo para conservar tu edición.} other {Se movieron o se eliminaron. Búscalos para conservar tu edición.}}',
    'pt-BR':
      '{count, plural, one {Ele foi movido ou excluído. Encontre-o para manter sua edição.} other {Eles foram movidos ou excluídos. Encontre-os para manter sua edição.}}',
    tr: '{count, plural, one {Taşınmış ya da silinmiş. Düzenlemeni korumak için onu bul.} other {Taşınmış ya da silinmişler. Düzenlemeni korumak için onları bul.}}',
    de: '{count, plural, one {Sie wurde verschoben oder gelöscht. Such sie, um deinen Schnitt zu behalten.} other {Sie wurden verschoben oder gelöscht. Such sie, um deinen Schnitt zu behalten.}}',
    fr: '{count, plural, one {Il a été déplacé ou supprimé. Retrouvez-le pour garder votre montage.} other {Ils ont été déplacés ou supprimés. Retrouvez-les pour garder votre montage.}}',
  },
  notNow: actionMessages.notNow,
});
