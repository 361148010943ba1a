/*
 * The player's wording in six languages, looked up through `t`; the volume control takes the short
 * mute texts as its button's title and the ones with `{name}` as labels for screen readers.
 */
import { defineMessages } from '../../../shared/words/message.ts';

/**
 * Every text of an entry that takes a name has to keep `{name}` as it is written here, because the
 * caller fills it by that key.
 */
export const playerMessages = defineMessages({
  volume: {
    en: '{name} volume',
    es: 'Volumen de {name}',
    'pt-BR': 'Volume de {name}',
    tr: '{name} ses düzeyi',
    de: 'Lautstärke von {name}',
    fr: 'Volume de {name}',
  },
  mute: {
    en: 'Mute',
    es: 'Silenciar',
    'pt-BR': 'Silenciar',
    tr: 'Sesi kapat',
    de: 'Stummschalten',
    fr: 'Couper le son',
  },
  unmute: {
    en: 'Unmute',
    es: 'Activar sonido',
    'pt-BR': 'Ativar som',
    tr: 'Sesi aç',
    de: 'Ton einschalten',
    fr: 'Rétablir le son',
  },
  muteNamed: {
    en: 'Mute {name}',
    es: 'Silenciar a {name}',
    'pt-BR': 'Silenciar {name}',
    tr: '{name} sesini kapat',
    de: '{name} stummschalten',
    fr: 'Couper le son de {name}',
  },
  unmuteNamed: {
    en: 'Unmute {name}',
    es: 'Activar el sonido de {name}',
    'pt-BR': 'Ativar o som de {name}',
    tr: '{name} sesini aç',
    de: 'Ton von {name} einschalten',
    fr: 'Rétablir le son de {name}',
  },
});
