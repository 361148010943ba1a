import { defineMessages } from '../../../shared/words/message.ts';

export const fileMessages = defineMessages({
  animatedWebpRefused: {
    en: "Animated WebPs can't be added. Use a GIF instead.",
    es: 'No se pueden agregar WebP animados. Usa un GIF.',
    'pt-BR': 'Não é possível adicionar WebPs animados. Use um GIF.',
    tr: 'Hareketli WebP eklenemez. Onun yerine GIF kullan.',
    de: 'Animierte WebPs lassen sich nicht hinzufügen. Nimm stattdessen ein GIF.',
    fr: 'Les WebP animés ne peuvent pas être ajoutés. Utilisez un GIF.',
  },
  povAdded: {
    en: "{name}'s POV added on a layer",
    es: 'POV de {name} agregado en una capa',
    'pt-BR': 'POV de {name} adicionado em uma camada',
    tr: "{name} POV'u bir katmana eklendi",
    de: 'POV von {name} auf einer Ebene hinzugefügt',
    fr: 'POV de {name} ajouté sur un calque',
  },
  povUnreadable: {
    en: "{name}'s clip can't be read",
    es: 'No se puede leer el clip de {name}',
    'pt-BR': 'Não é possível ler o clipe de {name}',
    tr: '{name} klibi okunamıyor',
    de: 'Der Clip von {name} lässt sich nicht lesen',
    fr: 'Impossible de lire le clip de {name}',
  },
});
