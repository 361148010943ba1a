/*
 * Holds the texts for clipping in six languages, with placeholders in braces that the caller fills
 * by name. They serve the buttons, the notes about a clip that came to nothing and the action on a
 * receipt. A placeholder has to keep its name in every language, since the callers pass one set of
 * values whatever language is shown.
 */
import { defineMessages } from '../../../../shared/words/message.ts';

/**
 * In the plural forms # stands for the count: 30 gives "Clip the last 30 seconds", 1 gives "Clip
 * the last 1 second". Spanish, Portuguese, German and French put the whole phrase into the
 * branches because article and adjective change with the number; Turkish keeps the noun singular
 * after a number and needs no branches. The text for all POVs has no singular, as its button shows
 * from two streams on. The text for a failed save must read well both alone and as the lead of an
 * explained failure.
 */
export const clipMessages = defineMessages({
  clipAll: {
    en: 'Clip all {count} POVs',
    es: 'Clipear los {count} POV',
    'pt-BR': 'Clipar os {count} POVs',
    tr: "{count} POV'un hepsini klip al",
    de: 'Alle {count} POVs clippen',
    fr: 'Clipper les {count} POV',
  },
  clipNamed: {
    en: 'Clip {name}',
    es: 'Clipear a {name}',
    'pt-BR': 'Clipar {name}',
    tr: '{name} yayınından klip al',
    de: '{name} clippen',
    fr: 'Clipper {name}',
  },
  clipLast: {
    en: 'Clip the last {count, plural, one {# second} other {# seconds}}',
    es: '{count, plural, one {Clipear el último # segundo} other {Clipear los últimos # segundos}}',
    'pt-BR': '{count, plural, one {Clipar o último # segundo} other {Clipar os últimos # segundos}}',
    tr: 'Son {count} saniyeyi klip al',
    de: '{count, plural, one {Die letzte # Sekunde clippen} other {Die letzten # Sekunden clippen}}',
    fr: '{count, plural, one {Clipper la dernière seconde} other {Clipper les # dernières secondes}}',
  },
  clipLastLowered: {
    en: "Clip the last {count, plural, one {# second} other {# seconds}} in {quality}. Your internet can't keep up with full quality",
    es: '{count, plural, one {Clipear el último # segundo} other {Clipear los últimos # segundos}} en {quality}. Tu internet no alcanza para la calidad completa',
    'pt-BR':
      '{count, plural, one {Clipar o último # segundo} other {Clipar os últimos # segundos}} em {quality}. Sua internet não acompanha a qualidade máxima',
    tr: 'Son {count} saniyeyi {quality} olarak klip al. İnternetin tam kaliteye yetişemiyor',
    de: '{count, plural, one {Die letzte # Sekunde} other {Die letzten # Sekunden}} in {quality} clippen. Dein Internet reicht nicht für die volle Qualität',
    fr: '{count, plural, one {Clipper la dernière seconde} other {Clipper les # dernières secondes}} en {quality}. Votre connexion ne suit pas en qualité maximale',
  },
  bufferFilling: {
    en: 'The buffer is still filling — wait for the full clip',
    es: 'El búfer aún se está llenando; espera el clip completo',
    'pt-BR': 'O buffer ainda está enchendo; aguarde o clipe completo',
    tr: 'Arabellek hâlâ doluyor, tam klip için bekle',
    de: 'Der Puffer füllt sich noch – warte auf den ganzen Clip',
    fr: 'La mémoire tampon se remplit encore, attendez le clip complet',
  },
  saveFailed: {
    en: "Couldn't save the clip",
    es: 'No se pudo guardar el clip',
    'pt-BR': 'Não foi possível salvar o clipe',
    tr: 'Klip kaydedilemedi',
    de: 'Der Clip konnte nicht gespeichert werden',
    fr: "Impossible d'enregistrer le clip",
  },
  editPovOf: {
    en: "Edit {name}'s POV",
    es: 'Editar el POV de {name}',
    'pt-BR': 'Editar o POV de {name}',
    tr: "{name} POV'unu düzenle",
    de: 'POV von {name} bearbeiten',
    fr: 'Monter le POV de {name}',
  },
});
