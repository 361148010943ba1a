import { defineMessages } from '../../shared/words/message.ts';

export const mediaMessages = defineMessages({
  findFile: {
    en: 'Find {name}',
    es: 'Buscar {name}',
    'pt-BR': 'Encontrar {name}',
    tr: '{name} dosyasını bul',
    de: '{name} suchen',
    fr: 'Retrouver {name}',
  },
  videos: {
    en: 'Videos',
    es: 'Videos',
    'pt-BR': 'Vídeos',
    tr: 'Videolar',
    de: 'Videos',
    fr: 'Vidéos',
  },
  audio: {
    en: 'Audio',
    es: 'Audio',
    'pt-BR': 'Áudio',
    tr: 'Ses',
    de: 'Audio',
    fr: 'Audio',
  },
  pictures: {
    en: 'Pictures',
    es: 'Imágenes',
    'pt-BR': 'Imagens',
    tr: 'Resimler',
    de: 'Bilder',
    fr: 'Images',
  },
  pastedImage: {
    en: 'Pasted image',
    es: 'Imagen pegada',
    'pt-BR': 'Imagem colada',
    tr: 'Yapıştırılan görsel',
    de: 'Eingefügtes Bild',
    fr: 'Image collée',
  },
});
