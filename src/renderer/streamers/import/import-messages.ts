/*
 * Holds the wording for bringing in the channels a user follows on Twitch, from the title to the
 * notes for a finished list, a failed load and a link that has to be made again. Each entry
 * carries the same six languages, so a new one needs all of them to match the others.
 */
import { defineMessages } from '../../../shared/words/message.ts';

/**
 * In followers, count only picks the plural form and shown is the text that gets printed, so both
 * must describe the same number: count 1 with shown "1" gives "1 follower", while count 1200 with
 * shown "1.2K" gives "1.2K followers". Turkish and German have just the "other" form because their
 * noun stays the same after a number.
 */
export const importMessages = defineMessages({
  importTitle: {
    en: 'Import who you follow on Twitch',
    es: 'Importa a quienes sigues en Twitch',
    'pt-BR': 'Importe quem você segue na Twitch',
    tr: "Twitch'te takip ettiklerini içe aktar",
    de: 'Importiere, wem du auf Twitch folgst',
    fr: 'Importez les chaînes que vous suivez sur Twitch',
  },
  followers: {
    en: '{count, plural, one {{shown} follower} other {{shown} followers}}',
    es: '{count, plural, one {{shown} seguidor} other {{shown} seguidores}}',
    'pt-BR': '{count, plural, one {{shown} seguidor} other {{shown} seguidores}}',
    tr: '{count, plural, other {{shown} takipçi}}',
    de: '{count, plural, other {{shown} Follower}}',
    fr: '{count, plural, one {{shown} abonné} other {{shown} abonnés}}',
  },
  allAdded: {
    en: 'Everybody you follow is in your list.',
    es: 'Todas las personas que sigues están en tu lista.',
    'pt-BR': 'Todo mundo que você segue está na sua lista.',
    tr: 'Takip ettiğin herkes listende.',
    de: 'Alle, denen du folgst, sind in deiner Liste.',
    fr: 'Toutes les chaînes que vous suivez sont dans votre liste.',
  },
  followsFailed: {
    en: "Couldn't load who you follow.",
    es: 'No se pudo cargar a quiénes sigues.',
    'pt-BR': 'Não foi possível carregar quem você segue.',
    tr: 'Takip ettiklerin yüklenemedi.',
    de: 'Wem du folgst, konnte nicht geladen werden.',
    fr: 'Impossible de charger les chaînes que vous suivez.',
  },
  reconnect: {
    en: 'Link Twitch once more, so that Strovia may see who you follow.',
    es: 'Vincula Twitch otra vez para que Strovia pueda ver a quiénes sigues.',
    'pt-BR': 'Vincule a Twitch mais uma vez para que o Strovia possa ver quem você segue.',
    tr: "Strovia'nın takip ettiklerini görebilmesi için Twitch'i bir kez daha bağla.",
    de: 'Verknüpfe Twitch noch einmal, damit Strovia sehen darf, wem du folgst.',
    fr: 'Associez Twitch une fois de plus pour que Strovia puisse voir qui vous suivez.',
  },
});
