/*
 * Holds the words, in six languages, that ask whether a template may take facecams away.
 * RemoveFacecamDialog shows one message as its title and one on its confirming button, and chooses
 * between the other two for its body: the one for a single clip when it gets no count, the one
 * with a number otherwise.
 */
import { defineMessages } from '../../shared/words/message.ts';

/**
 * The placeholders are filled from values passed by name, so {name} and {count} must keep their
 * spelling in each translation. In onClips the count also picks the noun, with # standing for the
 * number: 1 gives “1 clip”, 3 gives “3 clips”. Turkish needs no plural forms, as its nouns stay
 * singular after a number.
 */
export const facecamRemovalMessages = defineMessages({
  removeFacecam: {
    en: 'Remove the facecam?',
    es: '¿Quitar la facecam?',
    'pt-BR': 'Remover a facecam?',
    tr: 'Facecam kaldırılsın mı?',
    de: 'Facecam entfernen?',
    fr: 'Retirer la facecam ?',
  },
  onThisClip: {
    en: "“{name}” is saved Without facecam, so this clip's facecam will be removed.",
    es: '«{name}» está guardada sin facecam, así que se quitará la facecam de este clip.',
    'pt-BR': '“{name}” foi salvo sem facecam, então a facecam deste clipe será removida.',
    tr: "“{name}” facecam olmadan kaydedildi, bu yüzden bu klibin facecam'i kaldırılacak.",
    de: '„{name}“ ist ohne Facecam gespeichert, daher wird die Facecam dieses Clips entfernt.',
    fr: '« {name} » est enregistré sans facecam, donc la facecam de ce clip sera retirée.',
  },
  onClips: {
    en: '“{name}” is saved Without facecam, so the facecam on {count, plural, one {# clip} other {# clips}} will be removed.',
    es: '«{name}» está guardada sin facecam, así que se quitará la facecam de {count, plural, one {# clip} other {# clips}}.',
    'pt-BR':
      '“{name}” foi salvo sem facecam, então a facecam de {count, plural, one {# clipe} other {# clipes}} será removida.',
    tr: '“{name}” facecam olmadan kaydedildi, bu yüzden {count} klipteki facecam kaldırılacak.',
    de: '„{name}“ ist ohne Facecam gespeichert, daher wird die Facecam von {count, plural, one {# Clip} other {# Clips}} entfernt.',
    fr: '« {name} » est enregistré sans facecam, donc la facecam de {count, plural, one {# clip} other {# clips}} sera retirée.',
  },
  removeAndApply: {
    en: 'Remove and apply',
    es: 'Quitar y aplicar',
    'pt-BR': 'Remover e aplicar',
    tr: 'Kaldır ve uygula',
    de: 'Entfernen und anwenden',
    fr: 'Retirer et appliquer',
  },
});
