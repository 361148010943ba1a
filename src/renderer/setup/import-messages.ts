import { defineMessages } from '../../shared/words/message.ts';

export const importMessages = defineMessages({
  importTitle: {
    en: 'Import who you follow on Twitch',
    es: 'Importa a quienes sigues en Twitch',
    'pt-BR': 'Importe quem você segue na Twitch',
    tr: "Twitch'te takip ettiklerini içe aktar",
    de: 'Importiere, wem du auf Twitch folgst',
    fr: 'Importez les chaînes que vous suivez sur Twitch',
  },
  selectAll: {
    en: 'Select all',
    es: 'Seleccionar todo',
    'pt-BR': 'Selecionar tudo',
    tr: 'Tümünü seç',
    de: 'Alle auswählen',
    fr: 'Tout sélectionner',
  },
  unselectAll: {
    en: 'Unselect all',
    es: 'Deseleccionar todo',
    'pt-BR': 'Desmarcar tudo',
    tr: 'Tüm seçimleri kaldır',
    de: 'Alle abwählen',
    fr: 'Tout désélectionner',
  },
});
