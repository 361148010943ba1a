/*
 * Holds the wording shared by the views of the user's streamers: headings, buttons, the note for
 * an empty list and the notice after a removal. Every entry has the same six languages.
 */
import { defineMessages } from '../../shared/words/message.ts';

/**
 * The {name} placeholder is filled in by the caller and must keep its spelling in each language,
 * while its place in the sentence may differ: Turkish puts it first in addNamedStreamer, English
 * after the verb.
 */
export const streamerMessages = defineMessages({
  streamers: {
    en: 'Streamers',
    es: 'Streamers',
    'pt-BR': 'Streamers',
    tr: 'Yayıncılar',
    de: 'Streamer',
    fr: 'Streamers',
  },
  manageStreamers: {
    en: 'Manage streamers',
    es: 'Administrar streamers',
    'pt-BR': 'Gerenciar streamers',
    tr: 'Yayıncıları yönet',
    de: 'Streamer verwalten',
    fr: 'Gérer les streamers',
  },
  addNamedStreamer: {
    en: 'Add {name} to your streamers',
    es: 'Agregar a {name} a tus streamers',
    'pt-BR': 'Adicionar {name} aos seus streamers',
    tr: '{name} adlı yayıncıyı listene ekle',
    de: '{name} zu deinen Streamern hinzufügen',
    fr: 'Ajouter {name} à vos streamers',
  },
  noneYet: {
    en: 'Add the streamers you clip.',
    es: 'Agrega a los streamers de los que haces clips.',
    'pt-BR': 'Adicione os streamers de quem você faz clipes.',
    tr: 'Klip aldığın yayıncıları ekle.',
    de: 'Füge die Streamer hinzu, die du clippst.',
    fr: 'Ajoutez les streamers dont vous faites des clips.',
  },
  removed: {
    en: '{name} removed',
    es: 'Se quitó a {name}',
    'pt-BR': '{name} não está mais na lista',
    tr: '{name} kaldırıldı',
    de: '{name} entfernt',
    fr: "{name} n'est plus dans la liste",
  },
});
