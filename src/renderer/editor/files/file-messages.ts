/*
 * Holds what the user is told when an animated picture is refused, when unreadable clips are
 * passed over, and when another view of the moment is added or can't be read. The code that
 * imports files, goes on to another clip or adds a view picks its sentence here and fills in the
 * names.
 */
import { defineMessages } from '../../../shared/words/message.ts';

/**
 * Callers pass values under the names in braces, so these must stay alike in all languages.
 * {names} takes one string already joined with commas, so the same sentence serves one clip or
 * several.
 */
export const fileMessages = defineMessages({
  animatedWebpRefused: {
    en: "Animated WebPs can't be added. Use a GIF instead.",
    es: 'No se pueden agregar WebP animados. Usa un GIF.',
    'pt-BR': 'Não é possível adicionar WebPs animados. Use um GIF.',
    tr: 'Hareketli WebP eklenemez. Onun yerine GIF kullan.',
    de: 'Animierte WebPs lassen sich nicht hinzufügen. Nimm stattdessen ein GIF.',
    fr: 'Les WebP animés ne peuvent pas être ajoutés. Utilisez un GIF.',
  },
  clipsSkipped: {
    en: 'Skipped {names}. The file is missing or damaged.',
    es: 'Se omitió {names}. El archivo falta o está dañado.',
    'pt-BR': '{names} ficou de fora. O arquivo está ausente ou danificado.',
    tr: '{names} atlandı. Dosya yok ya da bozuk.',
    de: '{names} übersprungen. Die Datei fehlt oder ist beschädigt.',
    fr: '{names} est ignoré. Le fichier est introuvable ou endommagé.',
  },
  povAdded: {
    en: "{name}'s POV added on a layer",
    es: 'Punto de vista de {name} agregado en una capa',
    'pt-BR': 'Ponto de vista de {name} adicionado em uma camada',
    tr: '{name} adlı yayıncının bakış açısı katman olarak eklendi',
    de: 'Perspektive von {name} als Ebene hinzugefügt',
    fr: 'Point de vue de {name} ajouté sur un calque',
  },
  povUnreadable: {
    en: "{name}'s clip can't be read",
    es: 'No se puede leer el clip de {name}',
    'pt-BR': 'Não é possível ler o clipe de {name}',
    tr: '{name} adlı yayıncının klibi okunamıyor',
    de: 'Der Clip von {name} lässt sich nicht lesen',
    fr: 'Le clip de {name} est illisible',
  },
});
