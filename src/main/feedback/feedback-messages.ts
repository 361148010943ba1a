/*
 * Holds the title of the dialog for adding pictures to feedback, in six languages.
 */
import { defineMessages } from '../../shared/words/message.ts';

export const feedbackMessages = defineMessages({
  addPictures: {
    en: 'Add pictures',
    es: 'Añadir imágenes',
    'pt-BR': 'Adicionar imagens',
    tr: 'Resim ekle',
    de: 'Bilder hinzufügen',
    fr: 'Ajouter des images',
  },
});
