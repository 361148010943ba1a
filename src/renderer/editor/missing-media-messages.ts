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
  missingTitle: {
    en: '{count, plural, one {This clip is missing a file} other {This clip is missing # files}}',
    es: '{count, plural, one {A este clip le falta un archivo} other {A este clip le faltan # archivos}}',
    'pt-BR': '{count, plural, one {Falta um arquivo neste clipe} other {Faltam # arquivos neste clipe}}',
    tr: '{count, plural, one {Bu klibin bir dosyası eksik} other {Bu klibin # dosyası eksik}}',
    de: '{count, plural, one {Diesem Clip fehlt eine Datei} other {Diesem Clip fehlen # Dateien}}',
    fr: '{count, plural, one {Il manque un fichier à ce clip} other {Il manque # fichiers à ce clip}}',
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
  missingWhyRender: {
    en: '{count, plural, one {It was moved or deleted. Find it to render this clip.} other {They were moved or deleted. Find them to render this clip.}}',
    es: '{count, plural, one {Se movió o se eliminó. Búscalo para renderizar este clip.} other {Se movieron o se eliminaron. Búscalos para renderizar este clip.}}',
    'pt-BR':
      '{count, plural, one {Ele foi movido ou excluído. Encontre-o para renderizar este clipe.} other {Eles foram movidos ou excluídos. Encontre-os para renderizar este clipe.}}',
    tr: "{count, plural, one {Taşınmış ya da silinmiş. Bu klibin render'ını almak için onu bul.} other {Taşınmış ya da silinmişler. Bu klibin render'ını almak için onları bul.}}",
    de: '{count, plural, one {Sie wurde verschoben oder gelöscht. Such sie, um diesen Clip zu rendern.} other {Sie wurden verschoben oder gelöscht. Such sie, um diesen Clip zu rendern.}}',
    fr: '{count, plural, one {Il a été déplacé ou supprimé. Retrouvez-le pour lancer le rendu de ce clip.} other {Ils ont été déplacés ou supprimés. Retrouvez-les pour lancer le rendu de ce clip.}}',
  },
  notNow: actionMessages.notNow,
});
