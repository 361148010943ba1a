import { defineMessages } from '../../shared/words/message.ts';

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
});
