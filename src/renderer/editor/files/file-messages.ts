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
});
