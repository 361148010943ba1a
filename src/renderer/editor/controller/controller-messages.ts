/*
 * Holds short notices for the editor's controller, each in the same six languages. A caller hands
 * a message and its values to the function that words() answers, which is how an undo or redo in
 * editing.ts gets its text. The texts are ICU message patterns, so one entry covers several cases,
 * and the choice among them is made when the notice is worded, not in the code that asks for it.
 */
import { defineMessages } from '../../../shared/words/message.ts';

/**
 * Placeholder and branch names belong to the code, not to the language: action, count, add,
 * delete, style and timing must stay the same in each translation, or the value passed in finds no
 * match. ICU requires the other branch, which catches what has no branch of its own. With action
 * 'timing', undone reads 'Undid timeline edit' in English; with count 1, filesFound reads 'File
 * found', and with 3 the # becomes the number: '3 files found'.
 */
export const controllerMessages = defineMessages({
  undone: {
    en: '{action, select, add {Undid split or add} delete {Undid delete} style {Undid style change} timing {Undid timeline edit} other {Undid edit}}',
    es: '{action, select, add {Se deshizo la división o adición} delete {Se deshizo la eliminación} style {Se deshizo el cambio de estilo} timing {Se deshizo la edición de la línea de tiempo} other {Se deshizo la edición}}',
    'pt-BR':
      '{action, select, add {Divisão ou adição desfeita} delete {Exclusão desfeita} style {Mudança de estilo desfeita} timing {Edição da linha do tempo desfeita} other {Edição desfeita}}',
    tr: '{action, select, add {Bölme ya da ekleme geri alındı} delete {Silme geri alındı} style {Stil değişikliği geri alındı} timing {Zaman çizelgesi düzenlemesi geri alındı} other {Düzenleme geri alındı}}',
    de: '{action, select, add {Teilen oder Hinzufügen rückgängig gemacht} delete {Löschen rückgängig gemacht} style {Stiländerung rückgängig gemacht} timing {Änderung der Zeitleiste rückgängig gemacht} other {Änderung rückgängig gemacht}}',
    fr: '{action, select, add {Coupe ou ajout annulé} delete {Suppression annulée} style {Changement de style annulé} timing {Modification de la timeline annulée} other {Modification annulée}}',
  },
  redone: {
    en: '{action, select, add {Redid split or add} delete {Redid delete} style {Redid style change} timing {Redid timeline edit} other {Redid edit}}',
    es: '{action, select, add {Se rehízo la división o adición} delete {Se rehízo la eliminación} style {Se rehízo el cambio de estilo} timing {Se rehízo la edición de la línea de tiempo} other {Se rehízo la edición}}',
    'pt-BR':
      '{action, select, add {Divisão ou adição refeita} delete {Exclusão refeita} style {Mudança de estilo refeita} timing {Edição da linha do tempo refeita} other {Edição refeita}}',
    tr: '{action, select, add {Bölme ya da ekleme yinelendi} delete {Silme yinelendi} style {Stil değişikliği yinelendi} timing {Zaman çizelgesi düzenlemesi yinelendi} other {Düzenleme yinelendi}}',
    de: '{action, select, add {Teilen oder Hinzufügen wiederholt} delete {Löschen wiederholt} style {Stiländerung wiederholt} timing {Änderung der Zeitleiste wiederholt} other {Änderung wiederholt}}',
    fr: '{action, select, add {Coupe ou ajout rétabli} delete {Suppression rétablie} style {Changement de style rétabli} timing {Modification de la timeline rétablie} other {Modification rétablie}}',
  },
  savedNow: {
    en: 'Saved',
    es: 'Guardado',
    'pt-BR': 'Salvo',
    tr: 'Kaydedildi',
    de: 'Gespeichert',
    fr: 'Enregistré',
  },
  filesFound: {
    en: '{count, plural, one {File found} other {# files found}}',
    es: '{count, plural, one {Archivo encontrado} other {# archivos encontrados}}',
    'pt-BR': '{count, plural, one {Arquivo encontrado} other {# arquivos encontrados}}',
    tr: '{count, plural, one {Dosya bulundu} other {# dosya bulundu}}',
    de: '{count, plural, one {Datei gefunden} other {# Dateien gefunden}}',
    fr: '{count, plural, one {Fichier retrouvé} other {# fichiers retrouvés}}',
  },
});
