/*
 * Holds the words of the stage in six languages. `Stage` shows the first two messages when there
 * are streamers but no open tile; `SideDivider` uses the other two, one as its accessible name and
 * one as its tooltip.
 */
import { defineMessages } from '../../../../shared/words/message.ts';

/**
 * A new message needs the same six languages as its neighbours. `{count}` is filled in by name, so
 * it has to stay untranslated in each text; `Stage` passes `MAX_TILES`, which makes it "up to 6 at
 * once". The French texts with an apostrophe stand in double quotes for that reason.
 */
export const stageMessages = defineMessages({
  noStream: {
    en: 'No stream open',
    es: 'Ningún directo abierto',
    'pt-BR': 'Nenhuma live aberta',
    tr: 'Açık yayın yok',
    de: 'Kein Stream geöffnet',
    fr: 'Aucun live ouvert',
  },
  pickStreamer: {
    en: 'Pick a streamer from the list to start watching. Open up to {count} at once.',
    es: 'Elige un streamer de la lista para empezar a ver. Abre hasta {count} a la vez.',
    'pt-BR': 'Escolha um streamer da lista para começar a assistir. Abra até {count} de uma vez.',
    tr: 'İzlemeye başlamak için listeden bir yayıncı seç. Aynı anda en fazla {count} yayın açabilirsin.',
    de: 'Wähle einen Streamer aus der Liste, um zuzuschauen. Bis zu {count} laufen gleichzeitig.',
    fr: "Choisissez un streamer dans la liste pour commencer à regarder. Ouvrez-en jusqu'à {count} à la fois.",
  },
  resizeSide: {
    en: 'Resize side streams',
    es: 'Cambiar el tamaño de los directos laterales',
    'pt-BR': 'Redimensionar as lives laterais',
    tr: 'Yandaki yayınları boyutlandır',
    de: 'Größe der seitlichen Streams ändern',
    fr: 'Redimensionner les lives latéraux',
  },
  dragResizeSide: {
    en: 'Drag to resize side streams',
    es: 'Arrastra para cambiar el tamaño de los directos laterales',
    'pt-BR': 'Arraste para redimensionar as lives laterais',
    tr: 'Yandaki yayınları boyutlandırmak için sürükle',
    de: 'Ziehen, um die Größe der seitlichen Streams zu ändern',
    fr: 'Faites glisser pour redimensionner les lives latéraux',
  },
});
